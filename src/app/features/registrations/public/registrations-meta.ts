import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';

/** Writes the page head that the lists of registrations share. Call it in a constructor. */
export function setRegistrationsMeta(): void {
  const [url] = inject(Router).url.split('#');
  const seo = inject(SeoNamesService);
  seo.setMeta({
    title: () => seo.text('global.navigation.registrations'),
    description: () => seo.text('global.title.club_registrations'),
    image: inject(ImagesService).seoImage(),
    url,
  });
}
