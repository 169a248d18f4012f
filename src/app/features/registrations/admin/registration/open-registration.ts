import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionPatch, InscriptionRecord } from '@core/records';
import { StillEditing } from '@core/requests/api-error';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { GlobalVars } from '@globals/globals.variable';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { OpeningCheck } from '../opening/opening-check.service';

/** The registration that a view of its tab works on. It uses the tab's own slot, whichever tab is current by now. */
export class OpenRegistration {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly holder = inject(RegistrationsRequestsService);
  private readonly openingCheck = inject(OpeningCheck);
  private readonly tab = inject(RECORD_TAB);

  constructor(readonly id: Id) {}

  record(): Promise<InscriptionRecord> {
    return firstValueFrom(this.apiInscriptionsService.getInscriptionForm(this.id));
  }

  async save(patch: InscriptionPatch): Promise<void> {
    await this.checkOpening(patch);
    await firstValueFrom(this.apiInscriptionsService.patchInscriptionNew(this.id, patch));
    this.reportSaved();
  }

  /** A registration that others see from now on, or see in another season, may have kept something of the last one. */
  private async checkOpening({ inscription, inscriptionDelete }: InscriptionPatch): Promise<void> {
    if (!inscription.active && !inscription.seasonId) return;
    const { active = (await this.record()).active } = inscription;
    const changes = { ...inscription, ...(inscriptionDelete?.finalDate && { finalDate: null }) };
    if (active && !(await this.openingCheck.ask(this.id, { changes }))) throw new StillEditing();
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
