import { Location } from '@angular/common';
import { Component, computed, DestroyRef, inject, Injector, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { SupervisedPerson } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import { trimmedNames } from '@core/people';
import type { Day, Id, RoleRequestRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { LinkToken } from '@core/services/link-token.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { openLoginDialog } from '@shared/dialogs/open-dialogs';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import { submission } from '@shared/forms/submission';
import { errorCode, errorStatus, mayBeDone, outcomeUnknownKey } from '@core/requests/api-error';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { AuthCardComponent } from '../auth-card.component';
import { ExpiredLinkComponent } from '../pass-reset/expired-link.component';

interface RoleRequest {
  role: RoleRequestRecord['requestedRole'];
  /** The team of a player. */
  focusId?: Id;
  /** The person a guardian is responsible for. */
  supervised?: SupervisedPerson;
}

/** Only the office sees whether a request has arrived, so another try asks first. */
const requestErrors = { default: 'module.auth.error_sent', unanswered: { text: outcomeUnknownKey } };
const sentTexts = { PLA: 'module.auth.player_sent', TUT: 'global.state.guardian_request_sent' };

/**
 * The target of the link in a sign-up mail, which activates the account. The user then signs in and may ask the club to
 * be verified as a player or a guardian; some links send that request automatically.
 */
@Component({
  selector: 'app-user-registration-rol',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    AuthCardComponent,
    DayFieldComponent,
    ExpiredLinkComponent,
    FormFields,
    LoadFailedComponent,
    MatButton,
    MatIconButton,
    SpinnerComponent,
  ],
  templateUrl: './user-registration-rol.component.html',
  styleUrls: ['../auth-page.scss', './user-registration-rol.component.scss'],
})
export default class UserRegistrationRolComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly location = inject(Location);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  private readonly linkToken = inject(LinkToken);
  private readonly token = this.linkToken.of('user-rol') ?? '';

  protected readonly club = computed(() => ({ clubName: this.clubsService.getClubPublicName() }));
  /** "renewed" means that the link had expired and a new one has been emailed. */
  protected readonly link = signal<'checking' | 'good' | 'renewed' | 'expired' | 'failed'>('checking');
  protected readonly linkRequest = this.requestOfLink();

  protected readonly isLogged = signal(false);
  protected readonly sent = signal('');

  protected readonly today = dayOf(new Date());
  protected readonly tutorForm = signal(false);
  protected readonly dataForm = new FormGroup({
    firstName: requiredText(),
    lastName: requiredText(),
    birthdate: new FormControl<Day | null>(null, Validators.required),
  });
  /** The guardian's form counts only while it is shown. */
  protected readonly sending = submission(() => (this.tutorForm() ? this.dataForm : null));

  constructor() {
    // The user signed in on this device may not be the recipient of the email.
    inject(AuthService).logout();
    void this.start();
  }

  protected async start(): Promise<void> {
    this.link.set('checking');
    this.link.set(await this.validate());
    if (this.linkRequest && this.link() === 'good' && !this.destroyRef.destroyed) await this.openLogin();
  }

  protected async openLogin(): Promise<void> {
    // If the dialog closes without a sign-in, the user has followed one of its links to another page.
    if (!(await openLoginDialog(this.injector, { isRolRequest: true }))) return;
    this.isLogged.set(true);
    if (this.linkRequest) await this.request(this.linkRequest);
  }

  protected async solicitarJugador(): Promise<void> {
    this.hideTutorForm();
    this.clearAnswer();
    const choice = await openTeamMembersAddDialog(
      this.injector,
      { type: 'request-rol' },
      { size: 'modal-xs', fillsPhone: false },
    );
    if (choice) await this.request({ role: 'PLA', ...(choice.team !== '-1' && { focusId: choice.team }) });
  }

  protected showTutorForm(): void {
    this.tutorForm.set(true);
    this.clearAnswer();
  }

  protected hideTutorForm(): void {
    this.tutorForm.set(false);
  }

  protected async solicitarTutor(): Promise<void> {
    if (!(await this.request({ role: 'TUT', supervised: trimmedNames(this.dataForm.getRawValue()) }))) return;
    this.hideTutorForm();
    this.dataForm.reset();
  }

  protected request({ role, focusId, supervised }: RoleRequest): Promise<boolean> {
    return this.sending.run(async () => {
      this.sent.set('');
      await firstValueFrom(this.apiInscriptionsService.requestRol(role, supervised, undefined, focusId));
      this.sent.set(sentTexts[role]);
    }, requestErrors);
  }

  /** After a lost response the message stays, because it makes the next request ask first. */
  private clearAnswer(): void {
    this.sent.set('');
    if (!mayBeDone(this.sending.error())) this.sending.error.set('');
  }

  private requestOfLink(): RoleRequest | null {
    const [focusId, role] = [this.query.get('focusId'), this.query.get('role')];
    return focusId && (role === 'PLA' || role === 'TUT') ? { role, focusId } : null;
  }

  private async validate(): Promise<'good' | 'renewed' | 'expired' | 'failed'> {
    const id = this.query.get('tuserId') ?? '';
    if (!id && !this.token) return 'good';
    try {
      await firstValueFrom(this.apiUsersService.acceptMailValidation({ id, token: this.token }));
      this.linkToken.forget();
      this.forgetAccount();
      return 'good';
    } catch (failure) {
      if (errorCode(failure) === 'EEXPIREDTOKEN') return 'renewed';
      if (errorStatus(failure) !== 401) return 'failed';
      // A child's account needs a guardian's approval, which the next page explains.
      if (errorCode(failure) === 'EUSERUNDERAGE') {
        await this.globalVars.navigate('/auth/user-validation', { queryParams: { mailValidatedMinor: true } });
      }
      return 'expired';
    }
  }

  /** Removes the account id from the URL so that a reload does not try the spent token again. */
  private forgetAccount(): void {
    const [path, query] = this.location.path().split('?');
    const kept = new URLSearchParams(query);
    kept.delete('tuserId');
    this.location.replaceState(path, kept.toString(), this.location.getState());
  }
}
