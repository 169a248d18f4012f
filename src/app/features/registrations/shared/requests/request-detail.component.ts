/*
 * Shows one request with its applicant's summary, answers and conditions, and runs the actions on
 * it. The request id comes from the inputs on a user's page, and otherwise from the record held
 * for the tab. That id and a save counter drive the detail resource, so a saved correction both
 * reloads the data and ends editing. Loading also refreshes the held record and the tab's title.
 * Actions that finish the request end in leave(), which closes the tab or goes back to the
 * received requests.
 */
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  resource,
  signal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { ApplicantData, Id, JoinedInscriptionData } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { addUserTab } from '@features/users/shared/open-dialogs';
import { GlobalVars } from '@globals/globals.variable';
import { injectSlot, openRecordTab, RECORD_TAB } from '@layout/table-tabs/record-tab';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { isLeft } from '@shared/forms/go-on';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { RequestAnswersComponent } from './request-answers.component';
import {
  assignTeam,
  confirmRejection,
  receivedRequestsPage,
  rejectRequest,
  requestTab,
} from '../../requests/request-actions';
import { RequestStatus } from '../../requests/request-status';
import { reversedDay } from '../../schema/answer-texts';
import { ArrayRecursiveComponent } from '../../requests/detail/array-recursive.component';
import { createForm, getCheckForms } from '../../requests/detail/request-tree';
import { injectWording } from '../../requests/detail/wording';

/**
 * load() adds the list of ids, taken from the joined registrations.
 */
type LoadedRequest = JoinedInscriptionData & { inscriptionIds: Id[] };

/** Everything that an applicant has filled in, with the actions that the request's state allows. */
@Component({
  selector: 'app-registrations-request-id',
  imports: [
    AlertsComponent,
    ArrayRecursiveComponent,
    BusyLabelComponent,
    ContactTextComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    RequestAnswersComponent,
    TranslatePipe,
  ],
  templateUrl: './request-detail.component.html',
  styleUrl: '../../requests/request-page.scss',
})
export default class RequestDetailComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly wording = injectWording();
  private readonly tab = inject(RECORD_TAB, { optional: true });
  /**
   * Read once, when the screen is created. It may be missing, and it may belong to another request
   * when the screen stands in a user's page.
   */
  private readonly held = inject(RegistrationsRequestsService).getData(injectSlot()());

  /** The screen stands inside a user's registrations page, which gives the two ids. */
  readonly userPage = input(false, { transform: booleanAttribute });
  /** The id of the request. In a tab it is ignored, because the router binds a registration's id of the same name. */
  readonly registrationId = input<Id>('-1');
  /** The loaded request names its own registration, which is the one used. */
  readonly inscriptionId = input<Id>('-1');
  /** Back to the user's registrations. */
  readonly closed = output();

  /**
   * '-1' is the default of the input and means that no id was given. The held record then decides,
   * also on a user's page.
   */
  private readonly requestId = computed(() =>
    this.userPage() && this.registrationId() !== '-1' ? this.registrationId() : this.held?.id,
  );
  /**
   * Counts the saved corrections. The number itself is not shown; its change is what matters.
   */
  private readonly saves = signal(0);

  protected readonly RequestStatus = RequestStatus;
  protected readonly detail = resource({
    // The id stays the same after a correction, so the counter is what makes the params differ and
    // the loader run again.
    params: () => ({ id: this.requestId() ?? '', saves: this.saves() }),
    loader: ({ params }) => this.load(params.id),
  });
  /**
   * The source gives a new array whenever the id or the counter changes, which sets this back to
   * false. In between it can be written like any signal.
   */
  protected readonly isEditing = linkedSignal({
    source: () => [this.requestId(), this.saves()],
    computation: () => false,
  });
  protected readonly isRejecting = signal(false);

  protected showSaved(): void {
    this.saves.update((count) => count + 1);
  }

  /**
   * A club administrator may act in any state, and someone from accounting unless the request is
   * rejected. Others may not act.
   */
  protected mayAct({ status }: LoadedRequest): boolean {
    return (
      this.authService.isClubAdministrator() || (this.authService.isAccounting() && status !== RequestStatus.rejected)
    );
  }

  protected goToUserProfile(userId: Id): void {
    const loading = firstValueFrom(this.apiUsersService.getUserById(userId, false, true));
    // The opening of the tab is part of the promise handed over, so attempt() covers a failure
    // there as well as one of the user's loading.
    void attempt(
      this.injector,
      loading.then(([user]) => addUserTab(this.injector, user)),
    );
  }

  protected validate(request: LoadedRequest): void {
    const { id } = this.refOf(request);
    // Beside a user's registrations, the slot may hold another request.
    const held = this.held?.id === id ? this.held : null;
    // Without a matching held record, null is passed, so that the tab does not receive another
    // applicant's data.
    const tab = requestTab(id, fullNameOf(request.userData), 'validation', held);
    // A user's page opens the tab on the page of the received requests. Elsewhere the message on
    // the bus asks for it.
    if (this.userPage()) void openRecordTab(this.injector, receivedRequestsPage, tab);
    else this.appService.broadcast('addNewTab', tab);
  }

  protected async delete(request: LoadedRequest): Promise<void> {
    // The confirmation names the first registration. The list must not be empty, or this line
    // throws.
    const [{ title }] = request.inscriptions;
    if (!(await confirmRejection(this.injector, request.userData, title))) return;
    // Set after the confirmation, so a dialog that is cancelled leaves no busy state behind.
    this.isRejecting.set(true);
    const isRejected = await rejectRequest(this.injector, this.refOf(request));
    // Cleared before the outcome is looked at, so the screen is usable again when the rejection
    // has failed.
    this.isRejecting.set(false);
    if (isRejected) await this.leave('module.registrations.inscription_remove_success');
    // A colleague may have accepted it.
    else this.detail.reload();
  }

  protected async assignTeam(request: LoadedRequest): Promise<void> {
    // This calls the imported function, not the method of the same name, which would need this.
    if (await assignTeam(this.injector, this.refOf(request)))
      await this.leave('module.registrations.team_assign_success');
  }

  /**
   * The actions work on the first registration id of the request, even when several were sent
   * together.
   */
  private refOf({ inscriptionIds: [inscriptionId], userId, seasonId, userData }: LoadedRequest) {
    return { id: this.requestId() ?? '', inscriptionId, userId, seasonId, fullName: fullNameOf(userData) };
  }

  private async leave(message: string): Promise<void> {
    showSuccess(this.injector, message);
    // Closing the tab is meant for the screen's own tab. Inside a user's page the tab belongs to
    // that user, so the screen navigates instead, unless it has already been left.
    if (this.tab && !this.userPage()) this.appService.broadcast('deleteTab', this.tab.id);
    else if (!isLeft(this.injector)) await this.globalVars.navigate(receivedRequestsPage);
  }

  /**
   * The two requests run one after the other, because the schemas are asked for by a registration
   * id that the first answer brings.
   */
  private async load(id: Id) {
    const joined = await firstValueFrom(this.apiInscriptionsService.getInscriptionData([id]));
    // A validation in another tab changes these, and the page of the movements reads them from the held record.
    const { status, userId, ownerId } = joined;
    // The ids are compared first, since the held record may be that of another request. It is
    // changed in place, so its other readers see the new state.
    if (this.held?.id === id) Object.assign(this.held, { status, userId, ownerId });
    // A corrected answer may be the applicant's name.
    if (this.tab && !this.userPage()) this.tab.title = fullNameOf(joined.userData) || this.tab.title;
    // For registrations with the ids '5' and '6' this gives ['5', '6'], of which the first one
    // selects the schemas.
    const request: LoadedRequest = { ...joined, inscriptionIds: joined.inscriptions.map(({ id }) => id) };
    const schemas = await firstValueFrom(
      this.apiInscriptionsService.getInscriptionSchemas([request.inscriptionIds[0]], true, true),
    );
    const dataToShow = await createForm(request, schemas, this.wording());
    const checkForms = getCheckForms(schemas, request.inscriptionRequestCheckForm);
    return { request, summary: summaryOf(request.userData ?? {}), dataToShow, checkForms };
  }
}

/**
 * The rows keep this order, and those without a value are dropped, so a person without a second
 * surname gets no empty line. The email is marked as a contact.
 */
function summaryOf(person: ApplicantData) {
  return [
    { name: 'global.inscription.name', value: person.firstName },
    { name: 'global.placeholder.surname', value: person.lastName },
    { name: 'global.placeholder.second_surname', value: person.secondSurname },
    { name: 'global.placeholder.birthdate', value: reversedDay(person.birthdate ?? '') },
    { name: 'global.placeholder.email', value: emailOf(person), isContact: true },
  ].filter(({ value }) => value);
}
