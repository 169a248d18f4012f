import { Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import type { Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { submission } from '../../forms/submission';
import { askBeforeLosing } from '../../forms/unsaved-changes';
import { SpinnerComponent } from '../../feedback/spinner.component';
import { ImageTargets } from './image-targets.service';
import type { ImageTarget, ImageTargetType } from './image-targets.service';
import { PictureEditorComponent } from './picture-editor.component';

/**
 * An image field of a form. A new image is stored as soon as it is cropped, even if the form is never saved. A form that
 * is saved before that calls `storePending`.
 */
@Component({
  selector: 'app-image-cropper-manager',
  imports: [AlertsComponent, PictureEditorComponent, SpinnerComponent],
  template: `
    @if (sending.busy()) {
      <app-spinner />
    } @else {
      <app-picture-editor
        [src]="imageUrl()"
        [type]="type()"
        [inputId]="uniqueId()"
        [(file)]="file"
        (squareCut)="upload($event)"
      />
      <app-alerts type="danger" [mensaje]="sending.error()" />
    }
  `,
  styles: `
    :host {
      display: flex;
      min-height: 202px;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: var(--space-3);
    }
  `,
})
export class ImageCropperManagerComponent {
  private readonly imageTargets = inject(ImageTargets);

  readonly type = input.required<ImageTargetType>();
  readonly id = input.required<Id>();
  readonly clubId = input<Id>();
  readonly teamId = input<Id>();
  readonly imageId = input<Id>();
  readonly isPlayer = input(false);
  /** The DOM id of the file input. */
  readonly uniqueId = input('upload-input');

  private readonly target = computed<ImageTarget>(() => ({
    type: this.type(),
    id: this.id(),
    clubId: this.clubId(),
    teamId: this.teamId(),
    imageId: this.imageId(),
    isPlayer: this.isPlayer(),
  }));

  protected readonly imageUrl = linkedSignal(() => this.imageTargets.addressOf(this.target()));
  protected readonly sending = submission(null, { isChanged: () => false });

  /** The image being cropped. */
  protected readonly file = signal<File | null>(null);
  private readonly editor = viewChild(PictureEditorComponent);

  constructor() {
    askBeforeLosing(() => !!this.file() && !this.sending.busy());
  }

  /** Stores an image that was selected and not cropped yet, as its frame shows it. */
  async storePending(): Promise<void> {
    if (!this.file() || this.sending.busy()) return;
    const square = this.editor()?.latestSquare();
    if (!square) throw new Error('The image is still being read');
    await this.store(square);
  }

  protected async upload(image: string): Promise<void> {
    await this.sending.run(() => this.store(image));
  }

  /** The image stays in its frame until it is stored, so that it can be sent again without selecting it anew. */
  private async store(image: string): Promise<void> {
    const [target, file] = [this.target(), this.file()];
    await this.imageTargets.upload(target, image);
    if (file === this.file()) this.file.set(null);
    if (target === this.target()) this.imageUrl.set(image);
  }
}
