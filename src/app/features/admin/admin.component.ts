import { Component, DestroyRef, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { usePage } from '@layout/use-page';

/** The shell around every page of the admin area. */
@Component({ selector: 'app-admin', imports: [RouterOutlet], template: '<router-outlet />' })
export class AdminComponent {
  constructor() {
    const appService = inject(AppService);
    usePage({ layout: 'vertical', backLink: false, customLink: '/admin/menu' });
    appService.setIsAdmin();
    // Tabs that the last public page had hidden do not apply to the admin area.
    appService.setNavScheme([]);
    inject(DestroyRef).onDestroy(() => appService.setIsAdmin(false));
  }
}
