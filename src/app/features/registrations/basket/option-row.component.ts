/*
 * Draws one option as a checkbox, with a details part that exists only if there is a description
 * or an image. The row doesn't keep the choice: the parent says whether the option is chosen or
 * blocked, and the checkbox and the button in the details emit the same event for it to act on.
 * Only the unfolding of the details is state of the row itself.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { InscriptionRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { SafePipe } from '@shared/text/safe.pipe';

/** One optional registration. On a phone its image and description fold away. */
@Component({
  selector: 'app-option-row',
  imports: [LabelPipe, LazyLoadImageDirective, MatButton, MatCheckbox, MatIconButton, SafePipe, TranslatePipe],
  template: `
    <div class="head">
      <mat-checkbox [checked]="isChosen()" [disabled]="isBlocked()" (change)="toggled.emit()">{{
        option().title
      }}</mat-checkbox>
      @if (description() || image()) {
        <button
          matIconButton
          class="narrow"
          type="button"
          [attr.aria-label]="'global.common.more_info' | translate | label: option().title"
          [attr.aria-expanded]="isOpen()"
          (click)="isOpen.set(!isOpen())"
        >
          <i [class]="isOpen() ? 'fas fa-chevron-up' : 'fas fa-chevron-down'" aria-hidden="true"></i>
        </button>
      }
    </div>
    @if (description() || image()) {
      <div class="body" [class.open]="isOpen()">
        @if (image()) {
          <img appLazyLoadImage type="thumbnail" alt="" width="120" height="80" [src]="image()" />
        }
        <div class="description" [innerHTML]="description() | safe"></div>
        <div class="actions narrow">
          <button matButton="outlined" type="button" [disabled]="isBlocked()" (click)="toggled.emit()">
            <i [class]="isChosen() ? 'fas fa-trash' : 'fas fa-plus'" aria-hidden="true"></i>
            {{ (isChosen() ? 'global.button.remove' : 'global.button.add') | translate }}
          </button>
        </div>
      </div>
    }
  `,
  styleUrl: './option-row.component.scss',
  host: { '[class.blocked]': 'isBlocked()' },
})
export class OptionRowComponent {
  private readonly imagesService = inject(ImagesService);

  readonly option = input.required<InscriptionRecord>();
  /**
   * A click flips the checkbox by itself, and the binding writes to it only when this value
   * changes, so a parent that ignored the event would leave the box out of step.
   */
  readonly isChosen = input.required<boolean>();
  /**
   * Disables both controls, so it must be false for a chosen option, or the visitor couldn't take
   * it out again.
   */
  readonly isBlocked = input.required<boolean>();
  /**
   * Needs no value, since the parent knows from isChosen whether to add or remove.
   */
  readonly toggled = output();

  protected readonly isOpen = signal(false);
  /** An emptied editor leaves one blank paragraph. */
  protected readonly description = computed(() =>
    this.option().description === '<p><br></p>' ? '' : this.option().description,
  );
  /**
   * The record only tells whether there is an image; its address is built from the id. An empty
   * string leaves out the img and, without a description, the whole details part.
   */
  protected readonly image = computed(() => {
    const { id, inscriptionImage } = this.option();
    return inscriptionImage ? this.imagesService.getInscriptionImageThumbnail(id) : '';
  });
}
