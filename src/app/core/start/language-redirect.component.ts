import { Component, inject, REQUEST } from '@angular/core';
import { Router } from '@angular/router';
import { ClubsService } from '../services/clubs.service';

/**
 * The rendering server's root screen for "/". The answer is a redirect to the language's home, so the bars and the
 * home, with their requests, are not built for it.
 */
@Component({ selector: 'app-root', template: '' })
export class LanguageRedirectComponent {
  constructor() {
    const router = inject(Router);
    const { search } = new URL(inject(REQUEST)!.url);
    router.resetConfig([{ path: '**', children: [] }]);
    void router.navigateByUrl(`/${inject(ClubsService).getLanguageInUseCode()}${search}`);
  }
}
