/*
 * Derives the image address from the signed-in person's id, and replaces it when a new picture of
 * that person is announced. The address goes back to the derived one as soon as the id changes.
 */
import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { BannersService } from '@core/services/banners.service';
import { ImagesService } from '@core/services/images.service';

/** The signed-in user's profile image, as shown in the navigation bars. */
@Injectable({ providedIn: 'root' })
export class OwnPicture {
  private readonly authService = inject(AuthService);
  private readonly imagesService = inject(ImagesService);
  private readonly person = computed(() => this.authService.getMe()?.id);
  /**
   * Writable, unlike a `computed`: an announced image overrides the address until the person
   * changes. Empty while there is no person.
   */
  private readonly current = linkedSignal(() => {
    const id = this.person();
    return id ? this.imagesService.getUserLogoMediumUrl(id) : '';
  });

  readonly address = this.current.asReadonly();

  constructor() {
    inject(BannersService).subscribe('newImage', (change) => {
      const { type, userId, image } = change as { type: string; userId?: Id; image?: string };
      if (type === 'user' && image && userId === this.person()) this.current.set(image);
    });
  }
}
