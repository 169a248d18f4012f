import { inject, Injector } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionPatch, InscriptionRecord } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { GlobalVars } from '@globals/globals.variable';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { mayReplaceTexts, withChanges } from '@shared/forms/changes';
import type { EditedRecord } from '@shared/forms/edited-record';
import type { RegistrationValues } from '../builder/registration-values';

/** The registration that a view of its tab works on. It uses the tab's own slot, whichever tab is current by now. */
export class OpenRegistration {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly holder = inject(RegistrationsRequestsService);
  private readonly injector = inject(Injector);
  private readonly tab = inject(RECORD_TAB);

  constructor(readonly id: Id) {}

  record(): Promise<InscriptionRecord> {
    return firstValueFrom(this.apiInscriptionsService.getInscriptionForm(this.id));
  }

  /** Returns whether it was saved: the user may decide to leave somebody else's new description as it is. */
  async save<Body extends RegistrationValues>(
    edited: EditedRecord<object, Body>,
    present: Body,
    patchTo: (wanted: Body) => InscriptionPatch,
  ): Promise<boolean> {
    const texts = edited.texts(present);
    if (!(await mayReplaceTexts(this.injector, ['description'], texts))) return false;
    // Roles, teams and ages are sent together, but each of them counts for itself.
    const { before, after } = texts;
    const privateData = withChanges(present.privateData, before.privateData!, after.privateData!);
    const patch = patchTo({ ...edited.onTopOf(present), privateData });
    await firstValueFrom(this.apiInscriptionsService.patchInscriptionNew(this.id, patch));
    this.reportSaved();
    edited.reopen();
    return true;
  }

  reportSaved(): void {
    this.holder.registrationAlertMessage = 'module.registrations.inscription_modified';
  }

  show(view: 'all' | 'edit'): Promise<boolean> {
    const options = { queryParams: { pos: this.tab.id }, skipLocationChange: true };
    return this.globalVars.navigate(['/admin/registrations/list', this.id, view], options);
  }
}

/** Returns the registration named in the route, or null outside a registration's tab. */
export function injectOpenRegistration(): OpenRegistration | null {
  const routes = inject(ActivatedRoute).snapshot.pathFromRoot;
  const id: Id | undefined = routes.map(({ params }) => params['registrationId']).find(Boolean);
  return id ? new OpenRegistration(id) : null;
}
