import { Component } from '@angular/core';
import { AuthCardComponent } from '../auth-card.component';
import { StartFailedComponent } from '../start-failed.component';

/** Stands in for a protected page while the platform cannot be reached. */
@Component({
  selector: 'app-unavailable',
  imports: [AuthCardComponent, StartFailedComponent],
  template: `
    <app-auth-card pageTitle="global.state.load_failed" icon="fas fa-triangle-exclamation">
      <app-start-failed />
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class UnavailableComponent {}
