/*
 * Keeps the people who can be ticked in one signal, rows: users from the supervised input, and
 * newly described people, who all carry the id '-1'. An effect copies each change of rows into
 * RunningSignUp as candidates, and firstRows reads them back after a reload. A person being
 * described lives in draft and enters rows only when confirmed. ticked is derived from rows and
 * sent, and startInscriptionSupervised emits it.
 */
import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import type { Applicant, ApplicantData, UserRecord } from '@core/records';
import { firstField } from '@shared/forms/focus-invalid';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { asksGender } from '../../eligibility/eligibility';
import type { InscriptionEligibility } from '../../eligibility/eligibility';
import { EligibilityService } from '../../eligibility/eligibility.service';
import { RunningSignUp } from '../../sign-up/running-sign-up.service';
import type { Candidate } from '../../sign-up/sign-up-record';
import { PersonFieldsComponent, personForm, personOf } from '../../form/person-fields.component';
import type { PersonForm } from '../../form/person-fields.component';
import { RefusalComponent } from './refusal.component';

interface Row extends Candidate {
  /** Why the person cannot be signed up, as HTML. */
  why?: string;
}

/** Lets an adult tick the people in their care who are to be signed up, and describe new ones. */
@Component({
  selector: 'app-supervised-picker',
  imports: [
    FormActionsComponent,
    IconButtonComponent,
    LabelPipe,
    MatButton,
    MatCheckbox,
    PersonFieldsComponent,
    ReactiveFormsModule,
    RefusalComponent,
    TranslatePipe,
  ],
  templateUrl: './supervised-picker.component.html',
  styleUrl: './supervised-picker.component.scss',
})
export class SupervisedPickerComponent {
  private readonly eligibility = inject(EligibilityService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly running = inject(RunningSignUp);

  readonly supervised = input.required<readonly UserRecord[]>();
  readonly rules = input.required<readonly InscriptionEligibility[]>();
  /** The e-mail address with which a new person starts. */
  readonly tutorEmail = input<string>();
  readonly chosen = output<Applicant[]>();

  /**
   * Built again when supervised or rules changes, and otherwise changed in place by the methods
   * below.
   */
  protected readonly rows = linkedSignal(() => this.firstRows());
  /** The open form, for the row at `position`, or for a new row after the last. */
  protected readonly draft = signal<{ position: number; form: PersonForm } | null>(null);
  protected readonly saving = submission(() => this.draft()?.form ?? null);
  /** Nobody without an account can meet the rules of a private registration. */
  protected readonly canAddSupervised = computed(() => !this.rules().some(({ inscription }) => inscription?.private));
  /** The registrations for which each row's person has been sent already. A response may come while the rows are shown. */
  protected readonly sent = computed(() =>
    this.rows().map((row) => this.rules().filter(({ id }) => this.running.isSent(row, [id]))),
  );
  /**
   * sent has the same order as rows, so the index matches. Being sent for one of two registrations
   * is enough to leave the person out.
   */
  protected readonly ticked = computed(() => this.rows().filter((row, i) => row.selected && !this.sent()[i].length));
  protected readonly getSupervisedName = fullNameOf;

  constructor() {
    effect(() => {
      // The reason for a refusal is left out, because firstRows works it out anew from the current
      // rules.
      const candidates = this.rows().map(({ id, userData, selected }) => ({ id, userData, selected }));
      untracked(() => this.running.update({ candidates }));
    });
  }

  protected select(position: number, selected: boolean): void {
    // Makes a new array and a new row, since a signal given the same array would not tell its
    // readers.
    this.rows.update((rows) => rows.with(position, { ...rows[position], selected }));
  }

  protected createSupervised(): void {
    // The position after the last row marks a new person: with two rows it is 2, where at() finds
    // nothing and toSpliced appends.
    this.open(this.rows().length, { email: this.tutorEmail() });
  }

  protected editSupervised(position: number): void {
    this.open(position, this.rows()[position].userData);
  }

  protected removeSupervised(position: number): void {
    this.rows.update((rows) => rows.toSpliced(position, 1));
    // The draft refers to a row by position, which the removal may have shifted or taken away.
    this.draft.set(null);
  }

  protected async confirmSupervisedCreation(position: number, form: PersonForm): Promise<void> {
    await this.saving.run(() => {
      const userData = personOf(form);
      const { isValid, why } = this.eligibility.checkUser(this.rules(), { userData }, false);
      const former = this.rows().at(position);
      // Comes before the row is replaced, while the former data still tells whom the correction is
      // for.
      if (former) this.running.correct(former, { userData });
      // A new person starts ticked and an edited one keeps their tick, but whoever the rules
      // refuse is unticked.
      const selected = isValid && (former?.selected ?? true);
      // Replaces the row at this position, or appends one if the position is just past the end.
      this.rows.update((rows) => rows.toSpliced(position, 1, { id: '-1', userData, selected, why }));
      this.draft.set(null);
    });
  }

  protected startInscriptionSupervised(): void {
    // Drops every empty value, so { firstName: 'A', secondSurname: '' } is emitted as { firstName:
    // 'A' }.
    const isSet = ([, value]: [string, unknown]) => value;
    this.chosen.emit(
      this.ticked().map(({ id, userData }) => ({
        id,
        userData: Object.fromEntries(Object.entries(userData).filter(isSet)),
      })),
    );
  }

  /** Names what somebody has been sent for, if the basket holds more by now. */
  protected titlesOf(sent: readonly InscriptionEligibility[]): string {
    // Sent for one of two registrations gives that one's title; sent for both gives an empty text,
    // as there is nothing to tell apart.
    return sent.length < this.rules().length ? sent.map(({ title }) => title).join(', ') : '';
  }

  private open(position: number, person: ApplicantData): void {
    this.draft.set({ position, form: personForm(person, asksGender(this.rules())) });
    // The form enters the page only with the next render. The injector is passed because a click
    // handler is no injection context.
    afterNextRender(() => firstField(this.host.querySelector('form')!)?.focus(), { injector: this.injector });
  }

  /** Ticks whom somebody had ticked before a reload, and adds whom they had added. */
  private firstRows(): Row[] {
    // Untracked, because the constructor's effect writes candidates from rows. Tracking the record
    // here would rebuild the rows after each tick.
    const former = untracked(() => this.running.record().candidates);
    // Only new people are taken from the record. Listed users come from the input, so someone no
    // longer in it disappears.
    const added = former.filter(({ id }) => id === '-1');
    return [
      ...this.supervised().map((user) => this.listedRow(user)),
      ...added.map((row) => ({ ...row, why: this.eligibility.checkUser(this.rules(), row, false).why })),
    ].map((row) => {
      // New people share one id, so they must use their own tick; looking them up by id would tick
      // all of them as soon as one was.
      const wasTicked = row.id === '-1' ? row.selected : former.some(({ id, selected }) => id === row.id && selected);
      // A former tick is lost if the rules now refuse the person.
      return { ...row, selected: wasTicked && !row.why };
    });
  }

  private listedRow(user: UserRecord): Row {
    const { id, firstName, lastName, secondSurname, birthdate, gender } = user;
    const { why } = this.eligibility.checkUser(this.rules(), user, false);
    return {
      id,
      userData: { firstName, lastName, secondSurname, birthdate: birthdate ?? undefined, gender },
      selected: false,
      why,
    };
  }
}
