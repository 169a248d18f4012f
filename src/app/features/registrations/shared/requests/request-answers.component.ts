/*
 * Lets the stored answers of a request be corrected and sends them back as a whole. The request
 * input feeds a resource that builds the form, and a writable signal holds that form so that a
 * refilled one can take its place. On submission, save() joins the form's answers with those
 * stored answers that the form does not ask for, sends the result, copies it into the held request
 * and then emits saved. The merge rests on the rule that a key the form asks for is never restored
 * from storage.
 */
import { Component, DestroyRef, inject, input, linkedSignal, output, resource } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { FormAnswers, Json, MergedInscriptionData } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { recordForm } from '@shared/forms/record-form';
import { FormLists } from '../../form/form-lists.service';
import { FormOpener } from '../../form/form-opener.service';
import { FormSectionsComponent } from '../../form/form-sections.component';
import { inscriptionIdsOf, requestIdsOf } from '../../requests/request-ids';
import type { SignUpForm } from '../../form/sign-up-form';
import { rebuiltForm } from '../../form/rebuilt-form';
import { customFieldKey, isRecord } from '../../schema/form-model';
import { GlobalInscriptionsService } from '../../schema/global-inscriptions.service';

/** The fields that consist of several others. */
const labels = {
  identification: 'global.inscription.identification_document',
  memberage: 'global.inscription.member_number_head',
};

/** Corrects the answers of a request. */
@Component({
  selector: 'app-request-answers',
  imports: [
    FormActionsComponent,
    FormSectionsComponent,
    LoadStateComponent,
    MatButton,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  providers: [FormLists, FormOpener, GlobalInscriptionsService],
  template: `
    @if (answers.isReady() && form(); as form) {
      <form id="inscriptionForm" [formGroup]="form.group" (ngSubmit)="save(form)">
        <app-form-sections [form]="form" />
        <app-form-actions [submission]="answers.sending">
          <button matButton="outlined" type="button" [disabled]="answers.sending.busy()" (click)="cancelled.emit()">
            {{ 'global.button.cancel' | translate }}
          </button>
        </app-form-actions>
      </form>
    } @else {
      <app-load-state [of]="answers" />
    }
  `,
  styleUrl: './request-answers.component.scss',
})
export class RequestAnswersComponent {
  private readonly api = inject(ApiInscriptionsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly lists = inject(FormLists);
  private readonly opener = inject(FormOpener);
  private readonly requestsService = inject(RegistrationsRequestsService);

  readonly request = input.required<MergedInscriptionData>();
  readonly saved = output();
  readonly cancelled = output();

  /**
   * The params read the request signal, so another request builds another form. The abort signal
   * is handed on to the opener, which can drop a build that has been overtaken.
   */
  private readonly opened = resource({
    params: () => ({
      mode: 'editing' as const,
      inscriptionIds: inscriptionIdsOf(this.request()),
      request: this.request(),
    }),
    loader: ({ params, abortSignal }) => this.opener.open(params, abortSignal),
  });
  /**
   * Follows the opened form, but stays writable for rebuiltForm. It is null while nothing has been
   * opened.
   */
  protected readonly form: WritableSignal<SignUpForm | null> = linkedSignal(() =>
    this.opened.hasValue() ? this.opened.value() : null,
  );
  protected readonly answers = recordForm('request', {
    load: () => this.api.getInscriptionData(requestIdsOf(this.request())),
    needs: this.opened,
    form: rebuiltForm(this.form, {
      formOf: ({ group }) => group,
      valuesOf: (form) => form.values(),
      // The address handling is attached to the group of the refilled form, since that is the form
      // returned for use from here on.
      withValues: (form, values) => {
        const filled = this.opener.refill(form, form.answers(values));
        this.lists.followAddress(filled.group);
        return filled;
      },
    }),
    // The stored answers take the same way through a form as typed ones, so both sides have the
    // same shape. The form must already be open here.
    values: ({ data, playerData, auxForm }): Json =>
      this.opener.refill(this.form()!, { zaldekForm: data, playerForm: playerData, auxForm }).values(),
    labels,
  });

  protected async save(form: SignUpForm): Promise<void> {
    // Taken before the first await, because the service may hold another request by the time the
    // platform answers.
    const held = this.requestsService.getData();
    // Both id lists are also fixed now, so a change of the input during the save cannot redirect
    // it.
    const [ids, inscriptionIds] = [requestIdsOf(this.request()), inscriptionIdsOf(this.request())];
    await this.answers.submit(
      async (values, present) => {
        const body = withOtherAnswers(present!, form.answers(values), form);
        await firstValueFrom(this.api.editInscriptionRequest(ids, inscriptionIds, body));
        return body;
      },
      ({ zaldekForm, playerForm, auxForm }) => {
        // The held object is changed in place, so whoever shares the reference sees the new
        // answers.
        if (held) Object.assign(held, { data: zaldekForm, auxForm, playerData: playerForm });
        // The screen may be gone by now, and emitting from a destroyed output throws. The held
        // request is updated in either case.
        if (!this.destroyRef.destroyed) this.saved.emit();
      },
      'module.registrations.send_error',
    );
  }
}

/**
 * The platform replaces all answers, also those that the form does not ask for, such as the payer's card. Only these are taken
 * from what is stored: an answer that has been emptied must not come back.
 */
function withOtherAnswers(
  { data, playerData, auxForm }: MergedInscriptionData,
  answers: FormAnswers,
  { sections }: SignUpForm,
): FormAnswers {
  // A field made of several others counts by the keys of its parts. Its own key stays out of the
  // set, so complete() goes into it and can keep a stored part that is not asked for.
  const fields = sections.flatMap((section) => section.fields);
  const asked = new Set(
    fields.flatMap((field) => (field.widget === 'object' ? field.parts! : field)).map(({ key }) => key),
  );
  // Works down through nested records. With phone1 '600', phone2 '700' and school 'CEIP' stored in
  // UserClub, and phone1 '611' as the form's own answer, both phones are skipped as asked and the
  // result is phone1 '611' with school 'CEIP'. A section that the form lacks starts from an empty
  // record and is kept.
  const complete = (stored: Json | null | undefined, own: Json = {}, section = ''): Json => {
    // A custom field is known to the form by a key made from its name and section, so a stored
    // name is tested in both spellings.
    const others = Object.entries(stored ?? {}).filter(
      ([name]) => !asked.has(name) && !asked.has(customFieldKey(name, section)),
    );
    const kept = others.map(([name, value]) => [
      name,
      isRecord(value) ? complete(value, own[name] as Json | undefined, name) : value,
    ]);
    // The kept entries come last. A nested record among them already contains the form's own
    // answers, so nothing typed is lost by replacing it.
    return { ...own, ...Object.fromEntries(kept) };
  };
  return {
    zaldekForm: complete(data, answers.zaldekForm),
    playerForm: complete(playerData, answers.playerForm),
    auxForm: complete(auxForm, answers.auxForm),
  };
}
