import { Component, inject, signal } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { useAuthBars } from '../auth-bars';
import { AuthCardComponent } from '../auth-card.component';
import { requiredText } from '../required-text';

/** Asks for the mail with which a forgotten password is replaced. */
@Component({
  selector: 'app-pass-recovery',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    AuthCardComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <app-auth-card heading="global.title.remember_password">
      <p class="lead">{{ 'module.auth.send_mail_instructions' | translate }}.</p>
      <form [formGroup]="recoverForm">
        <mat-form-field appearance="outline" hideRequiredMarker>
          <mat-label>{{ 'global.placeholder.email_or_username' | translate }}</mat-label>
          <input matInput formControlName="username" autocomplete="username" autocapitalize="none" spellcheck="false" />
          <mat-error>{{ 'global.state.account_missing' | translate }}</mat-error>
        </mat-form-field>
        <app-alerts type="danger" [mensaje]="error()" />
        <button matButton="filled" class="send" type="button" [disabled]="isSending()" (click)="onSubmit()">
          {{ 'module.auth.restore_password' | translate }}
        </button>
        <a matButton class="other" appLink="/">{{ 'global.button.return' | translate }}</a>
      </form>
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export class PassRecoveryComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly globalVars = inject(GlobalVars);
  private readonly clubId = inject(ClubsService).getClubId();

  protected readonly recoverForm = new FormGroup({
    username: requiredText(),
  });
  protected readonly isSending = signal(false);
  protected readonly error = signal('');

  constructor() {
    useAuthBars({ title: 'global.title.remember_password' });
  }

  protected async onSubmit(): Promise<void> {
    this.recoverForm.markAllAsTouched();
    if (this.recoverForm.invalid) return;
    this.isSending.set(true);
    try {
      await firstValueFrom(this.apiAuthService.recoverPassword(this.recoverForm.getRawValue().username, this.clubId));
      await this.globalVars.navigate('/auth/pass-recovery-sent');
    } catch {
      this.error.set('module.auth.restore_password_error');
    } finally {
      this.isSending.set(false);
    }
  }
}
