import { Component, computed, inject, Injector, input, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { FileText, Id } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { showFailure } from '@shared/feedback/attempt';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { readPicture } from '@shared/images/read-picture';

/** A stored image has an id. A new one is a file, as a data URL. */
export type TeamImage = { id?: Id; file?: FileText } | null;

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
      @if (image()?.file) {
        <button matButton class="danger" type="button" (click)="image.set(stored())">
          {{ 'global.button.remove' | translate }}
        </button>
      } @else if (image()) {
        <button matButton class="danger" type="button" (click)="image.set(null)">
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

  readonly teamId = input.required<Id>();
  readonly stored = input.required<TeamImage>();
  readonly image = model.required<TeamImage>();

  protected readonly shown = computed(() => {
    const { id, file = null } = this.image() ?? {};
    return id ? this.imagesService.getTeamUrlImageLarge(id, this.teamId()) : file;
  });

  protected async read(chooser: HTMLInputElement): Promise<void> {
    const file = chooser.files?.[0];
    if (!file) return;
    try {
      this.image.set({ file: await readPicture(file) });
    } catch {
      showFailure(this.injector, 'module.teams.image_not_supported');
    }
    // An emptied chooser fires an event even if the same file is picked again.
    chooser.value = '';
  }
}

/** Returns the Base64 content of a data URL. */
export function contentOf(dataUrl: string): string {
  return dataUrl.slice(dataUrl.indexOf(',') + 1);
}
