/*
 * Loads one language version of a publication into a form and sends back what was changed. The
 * stored record passes through bodyOf() and show() into the controls, and body() collects them
 * again when save() submits. send() then works in a fixed order: the publication itself, the
 * privacy of its translations, and last the links of removed tags. Pictures and tags live in the
 * PublicationForm beside the Angular form, so both have to be read and filled together.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { dayOf } from '@core/days/dates';
import type { Day } from '@core/records';
import { outcomeAt } from '@core/requests/api-error';
import { mayPublish } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { addressOfPublication } from '../publication';
import type { PublicationRecord } from '../publication';
import { PublicationVersions } from '../publication-versions.service';
import { isNewsStaff } from '../rights';
import type { PublicationVersion } from '../shared/open-dialogs';
import { bodyOf, changesTo, languageToWriteIn, movedTo, timeOf, timeShape } from './publication-draft';
import type { PublicationBody } from './publication-draft';
import { PublicationFieldsComponent } from './publication-fields.component';
import { PublicationForm } from './publication-form';
import { tagsOf } from './publication-tags';

/** Edits one language version of a publication. */
@Component({
  selector: 'app-publish-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    MatCheckbox,
    MatSlideToggle,
    PublicationFieldsComponent,
    TypedTimeDirective,
  ],
  templateUrl: './edit-publication-dialog.component.html',
  styleUrl: './editor.scss',
})
export class EditPublicationDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly versions = inject(PublicationVersions);
  private readonly dialogRef = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly version = inject<PublicationVersion>(MAT_DIALOG_DATA);

  protected readonly canPublish = mayPublish(this.authService);
  protected readonly isStaff = isNewsStaff(this.authService);
  /**
   * Without translation data this is the language in use, or the club's default if the one in use
   * is not among its languages.
   */
  protected readonly language = languageToWriteIn(
    this.clubsService.getClubLanguages(),
    this.clubsService.getLanguageInUse()?.id,
  );
  protected readonly today = dayOf(new Date());

  protected readonly post = new PublicationForm();
  /**
   * The controls of the post are shared with this group, not copied, so a value set through either
   * is seen by both. The pictures and tags of the post are signals and stay outside the group.
   */
  protected readonly form = new FormGroup({
    ...this.post.controls,
    date: new FormControl<Day | null>(null),
    time: new FormControl('', { nonNullable: true, validators: Validators.pattern(timeShape) }),
  });
  protected readonly editsDate = signal(false);
  protected readonly stored = recordForm('publication', {
    // Without the right to publish, nothing is requested and the record is null.
    load: () => (this.canPublish ? this.versions.load(this.version) : null),
    form: {
      // The record form sees this adapter in place of the group, because the raw controls lack
      // pictures and tags and hold the date as a separate day and time.
      getRawValue: () => this.body(),
      patchValue: (values) => this.show(values),
      control: () => this.form,
    },
    values: bodyOf,
    labels: { text: 'global.common.description' },
  });

  /** Asks whether the other languages follow when the publication is made private or public. */
  protected readonly others = computed(() => {
    const stored = this.stored.stored();
    // Until a record is loaded the selection is empty. A record without related publications gets
    // an empty list.
    const selected = stored ? [{ ...stored, relatedPublications: stored.relatedPublications ?? [] }] : [];
    return this.versions.othersOf(selected, signal(true)).option;
  });

  protected async save(): Promise<void> {
    const { date, time } = this.form.controls;
    // An invalid day or time switches date editing on before the submit.
    if (date.invalid || time.invalid) this.editsDate.set(true);
    const errorKeys = { ...this.post.errorKeys(), unanswered: outcomeAt(addressOfPublication(this.version)) };
    await this.stored.submit(
      (body, present) => this.send(body, present!),
      () => this.dialogRef.close(),
      errorKeys,
    );
  }

  /**
   * Adds the date for posts without a userId; spreading a false or missing value adds nothing.
   * With 18:30:12 stored and 7:05 typed on the same day, movedTo() returns 7:05:12 of that day.
   */
  private body(): PublicationBody {
    const stored = this.stored.stored();
    const { date, time } = this.form.getRawValue();
    // The date of a member's post stays as it is.
    return { ...this.post.getRawValue(), ...(stored && !stored.userId && { date: movedTo(stored.date, date, time) }) };
  }

  /**
   * start() replaces pictures, tags, video and open sections, so it runs just while the record
   * form is not ready; later calls would otherwise discard edits to them. It has to precede
   * patchValue(), which sets title, text and privacy alone. Values without a date leave the day
   * and time as they are.
   */
  private show(values: Partial<PublicationBody>): void {
    const stored = this.stored.stored();
    if (stored && !this.stored.isReady()) this.post.start(stored);
    this.post.patchValue(values);
    if (values.date) this.form.patchValue({ date: dayOf(values.date), time: timeOf(values.date) });
  }

  /**
   * If the first save fails, the rejection ends the method before translations or tags are
   * touched. The privacy step is skipped when isPrivate has not changed. Where others() offers an
   * option, its answer decides; where it offers none, the translations follow into private but not
   * into public.
   */
  private async send(body: PublicationBody, present: PublicationRecord): Promise<void> {
    const { isPrivate } = body;
    await this.versions.save(present, changesTo(present, body));
    // Nobody was asked about a translation that a colleague has just added, which must not stay public alone.
    if (isPrivate !== present.isPrivate && (this.others()?.isOn() ?? isPrivate))
      await this.versions.setPrivate(present.relatedPublications ?? [], isPrivate);
    // Uses the full lists of the body, not the result of changesTo(), which leaves out teams and
    // games that are already linked and would make them look removed. With teams 11 and 12 stored
    // and 11 and 13 chosen, the save sends 13 and this step deletes the link of 12. The keys match
    // the tag kinds.
    const kept = { team: body.teams, category: body.categories, game: body.games };
    const removed = tagsOf(present.card).filter(({ kind, id }) => !kept[kind].includes(id));
    // The links go one after another, identified by idLabel and not by the id of the team,
    // category or game. A failure leaves the remaining links in place.
    for (const { idLabel } of removed)
      await firstValueFrom(this.apiPublicationsService.deleteTag(idLabel!, present.id));
  }
}
