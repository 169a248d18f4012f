import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { AuthCardComponent } from '../auth-card.component';

/** Shown instead of a page that the user may not open. */
@Component({
  selector: 'app-unauthorized',
  imports: [AppLinkDirective, AuthCardComponent, MatButton, TranslatePipe],
  template: `
    <app-auth-card heading="global.state.no_permission" icon="fas fa-triangle-exclamation">
      <p class="lead">{{ 'global.state.no_permission_for_page' | translate }}</p>
      <a matButton="filled" class="send" appLink="/">{{ 'module.login.title' | translate }}</a>
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export class UnauthorizedComponent {}
