import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** One of the club's images with its name, a hint, and the buttons that replace or remove it. */
@Component({
  selector: 'app-image-card',
  imports: [LazyLoadImageDirective, MatButton, TranslatePipe],
  template: `
    <div class="preview">
      @if (src()) {
        <img appLazyLoadImage type="default" [alt]="label()" [src]="src()" />
      } @else {
        <i class="far fa-image" aria-hidden="true"></i>
      }
    </div>
    <h3>{{ label() }}</h3>
    <p>{{ hint() }}</p>
    <div class="buttons">
      <button matButton="outlined" type="button" (click)="upload.emit()">{{ uploadText() | translate }}</button>
      @if (src() && removable()) {
        <button matButton class="danger" type="button" (click)="remove.emit()">
          {{ 'global.button.remove_image' | translate }}
        </button>
      }
    </div>
  `,
  styleUrl: './image-card.component.scss',
  host: { role: 'group', '[attr.aria-label]': 'label()' },
})
export class ImageCardComponent {
  /** An address or a data URL; empty if the club has no such image. */
  readonly src = input.required<string | null>();
  readonly label = input.required<string>();
  readonly hint = input('');
  readonly uploadText = input('global.button.upload_image');
  readonly removable = input(true);
  readonly upload = output();
  readonly remove = output();
}
