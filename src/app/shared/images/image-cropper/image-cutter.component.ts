/*
 * Turns a chosen file into a square data URL. The file first passes through `croppable`, and its
 * result feeds the cropper. The cropper reports each crop into `latest`, and that one signal ends
 * the spinner, enables the cut button and supplies the value that the button emits. It is public
 * because the picture editor also reads it from outside. Neither button closes anything here: the
 * parent has to remove the component.
 */
import { Component, input, output, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ImageCropperComponent } from 'ngx-image-cropper';
import { SpinnerComponent } from '../../feedback/spinner.component';
import { croppable } from '../read-picture';

/** Crops a square from the image that the user has selected. */
@Component({
  selector: 'app-image-cutter',
  imports: [ImageCropperComponent, MatButton, SpinnerComponent, TranslatePipe],
  template: `
    <!-- A phone takes seconds to read a large photo. -->
    @if (!latest()) {
      <app-spinner />
    }
    <!-- JPEG has no transparency, so without a background a transparent logo would come out on black. -->
    <image-cropper
      format="jpeg"
      backgroundColor="#fff"
      output="base64"
      [imageFile]="picture.value()"
      [maintainAspectRatio]="true"
      [cropperMinWidth]="50"
      [cropperMinHeight]="50"
      [cropperFrameAriaLabel]="'global.common.image_cropper' | translate"
      (imageCropped)="latest.set($event.base64 ?? '')"
      (loadImageFailed)="unreadable.emit()"
    />
    <div class="buttons">
      <button matButton type="button" (click)="cancelled.emit()">{{ 'global.button.cancel' | translate }}</button>
      <button matButton="filled" type="button" [disabled]="!latest()" (click)="squareCut.emit(latest())">
        {{ 'global.button.cut' | translate }}
      </button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--space-3);
    }

    .buttons {
      display: flex;
      gap: var(--space-2);
    }

    image-cropper {
      max-height: min(500px, 55dvh);
    }
  `,
})
export class ImageCutterComponent {
  readonly file = input.required<File>();
  /** Emits the cropped square as a JPEG data URL. */
  readonly squareCut = output<string>();
  /**
   * The picture editor answers this by setting its `file` to null, which takes this component off
   * the page.
   */
  readonly cancelled = output();
  /** Emits when the browser cannot decode the file as an image. */
  readonly unreadable = output();

  /**
   * Runs again for each new file. A photo of 8000 × 6000 pixels exceeds the canvas limit, so it
   * reaches the cropper as 4729 × 3547. `croppable` returns a file that it cannot decode
   * unchanged, so it is the cropper that reports the failure through `unreadable`.
   */
  protected readonly picture = resource({ params: this.file, loader: ({ params }) => croppable(params) });
  /** The latest crop, updated whenever the crop frame moves. */
  readonly latest = signal('');
}
