import { Component, computed, inject, Injector, input, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { TeamRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { showFailure } from '@shared/feedback/attempt';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { readPicture } from '@shared/images/read-picture';

/** What should happen to a team's image when the form is saved. */
export interface ImageChange {
  /** The data URL of a new image. It takes precedence over the removal. */
  chosen: string | null;
  removesCurrent: boolean;
}

/** Shows a team's image and lets the user replace it or mark it for removal. It sends nothing itself. */
@Component({
  selector: 'app-team-edit-image',
  imports: [LazyLoadImageDirective, MatButton, TranslatePipe],
  template: `
    <img appLazyLoadImage type="team" [alt]="'module.teams.edit_team_image' | translate" [src]="shown()" />
    <div class="buttons">
      <input #chooser type="file" accept="image/jpeg" hidden (change)="read(chooser)" />
      <button matButton="outlined" type="button" (click)="chooser.click()">
        <i class="fas fa-camera" aria-hidden="true"></i>
        {{ 'global.button.upload_image' | translate }}
      </button>
      @if (image().chosen) {
        <button matButton class="danger" type="button" (click)="change({ chosen: null })">
          {{ 'global.button.remove' | translate }}
        </button>
      } @else if (current()) {
        <button matButton class="danger" type="button" (click)="change({ removesCurrent: true })">
          {{ 'module.teams.delete_current_image' | translate }}
        </button>
      }
    </div>
  `,
  styles: `
    :host,
    .buttons {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-3) var(--space-4);
    }

    img {
      width: 270px;
      border-radius: var(--radius-m);
      aspect-ratio: 3 / 2;
      background: var(--ground);
      object-fit: contain;
    }
  `,
})
export class TeamEditImageComponent {
  private readonly imagesService = inject(ImagesService);
  private readonly injector = inject(Injector);

  readonly team = input.required<Pick<TeamRecord, 'id' | 'imageId'>>();
  readonly image = model.required<ImageChange>();

  protected readonly current = computed(() => {
    const { id, imageId } = this.team();
    return imageId && !this.image().removesCurrent ? this.imagesService.getTeamUrlImageLarge(imageId, id) : null;
  });
  protected readonly shown = computed(() => this.image().chosen ?? this.current());

  protected async read(chooser: HTMLInputElement): Promise<void> {
    const file = chooser.files?.[0];
    if (!file) return;
    try {
      this.change({ chosen: await readPicture(file) });
    } catch {
      showFailure(this.injector, 'module.teams.image_not_supported');
    }
    // An emptied chooser fires an event even if the same file is picked again.
    chooser.value = '';
  }

  protected change(change: Partial<ImageChange>): void {
    this.image.update((image) => ({ ...image, ...change }));
  }
}

/** Returns the Base64 content of a data URL. */
export function contentOf(dataUrl: string): string {
  return dataUrl.slice(dataUrl.indexOf(',') + 1);
}
