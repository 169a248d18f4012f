import { Component, input, model, output, signal, viewChild } from '@angular/core';
import { MatMiniFabButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LazyLoadImageDirective } from '../lazy-load-image.directive';
import { ImageCutterComponent } from './image-cutter.component';
import type { ImageTargetType } from './image-targets.service';

/** Shows a round image with a button to select a new one, which is then cropped to a square. */
@Component({
  selector: 'app-picture-editor',
  imports: [AlertsComponent, ImageCutterComponent, LazyLoadImageDirective, MatMiniFabButton, TranslatePipe],
  template: `
    @if (file(); as file) {
      @defer (on immediate) {
        <app-image-cutter
          #cutter
          [file]="file"
          (squareCut)="squareCut.emit($event)"
          (cancelled)="this.file.set(null)"
          (unreadable)="refuse()"
        />
      }
    } @else {
      <div class="picture">
        <img appLazyLoadImage alt="" width="200" height="200" [src]="src()" [type]="type()" />
        <button
          matMiniFab
          type="button"
          [attr.aria-label]="'global.common.edit_image' | translate"
          [title]="'global.common.edit_image' | translate"
          [disabled]="disabled()"
          (click)="picker.click()"
        >
          <i class="fas fa-camera" aria-hidden="true"></i>
        </button>
      </div>
      <app-alerts type="danger" [mensaje]="isRefused() ? 'global.validator.image' : ''" />
    }
    <input #picker hidden type="file" accept="image/*" [id]="inputId()" (change)="choose(picker)" />
  `,
  styleUrl: './picture-editor.component.scss',
})
export class PictureEditorComponent {
  readonly src = input.required<string>();
  readonly type = input.required<ImageTargetType>();
  readonly inputId = input('upload-input');
  readonly disabled = input(false);
  /** The image being cropped. Whoever takes the square ends this by setting it to null. */
  readonly file = model<File | null>(null);
  /** Emits the cropped square as a JPEG data URL. */
  readonly squareCut = output<string>();

  protected readonly isRefused = signal(false);
  private readonly cutter = viewChild<ImageCutterComponent>('cutter');

  /** Returns the image that is being cropped, as its frame shows it now. */
  readonly latestSquare = () => this.cutter()?.latest();

  protected choose(picker: HTMLInputElement): void {
    this.isRefused.set(false);
    this.file.set(picker.files?.[0] ?? null);
    // Resets the input so that the same file can be selected again.
    picker.value = '';
  }

  protected refuse(): void {
    this.file.set(null);
    this.isRefused.set(true);
  }
}
