import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppService } from '@core/services/app.service';

/** The frame of a publication's page. */
@Component({ selector: 'app-publication-layout', imports: [RouterOutlet], template: '<router-outlet />' })
export class PublicationLayoutComponent {
  constructor() {
    inject(AppService).broadcast('setLayout', { t: 'news' });
  }
}
