/*
 * Collects the people to sign up and the one who pays, and emits them as applicants once all of
 * them are users. Picked users are kept as ids in `usersForm`, and people still being typed as
 * `NewPerson` objects in two signals, from which the options and notices are derived. `submit`
 * leads to `enrol`, which checks the picked users, asks about likely namesakes, creates the new
 * people, reads everybody again and links the minors to the owner. That order puts each question
 * before the first creation.
 */
import { Component, computed, inject, Injector, input, output, signal, viewChildren } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { errorCode, StillEditing } from '@core/requests/api-error';
import { dayOf, yearsBetween } from '@core/days/dates';
import { personChoices, whoIs } from '@shared/people/who';
import type { Applicant, ApplicantData, Id, UserRecord } from '@core/records';
import { UserCreation } from '@features/users/shared/user-creation.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { checkChosen } from '@shared/forms/check-chosen';
import { submission } from '@shared/forms/submission';
import { AccessNoticeComponent } from '@shared/people/access-notice.component';
import type { Access } from '@shared/people/access';
import { labelled } from '@shared/text/label.pipe';
import { personOf } from '../../form/person-fields.component';
import { isOfAge, latestAdultBirthdate } from '../../form/tutors';
import { seemsToBe } from '../validation/people/candidates';
import { NewPerson } from './new-person';
import { NewPersonComponent } from './new-person.component';

/** The users to sign up, and the one who pays for them. Without an owner, each pays their own way. */
export interface InSituPeople {
  currentSupervised: Applicant[];
  currentTutor: Applicant | null;
}

/**
 * New users are created with neither of these consents given.
 */
const noConsents = { clubNotificationsResponsibleAll: false, dataPrivacyAll: false };

/** Names the owner and the people of an in-situ sign-up, creates the new ones, and makes the owner their tutor. */
@Component({
  selector: 'app-in-situ-people',
  imports: [
    AccessNoticeComponent,
    AlertsComponent,
    BusyLabelComponent,
    FilteredMatSelectComponent,
    MatButton,
    NewPersonComponent,
    TranslatePipe,
  ],
  templateUrl: './in-situ-people.component.html',
  styleUrl: '../../requests/request-part.scss',
})
export class InSituPeopleComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly choicesOf = personChoices();
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly userCreation = inject(UserCreation);

  readonly allUsers = input.required<readonly UserRecord[]>();
  readonly chosen = output<InSituPeople>();

  /**
   * Fixed when the component is created. The ages of the possible owners are measured against this
   * day.
   */
  protected readonly maxDate = dayOf(new Date());
  protected readonly maxDateAdult = latestAdultBirthdate();
  protected readonly usersForm = new FormGroup({
    tutor: new FormControl<Id | null>(null),
    supervised: new FormControl<Id[]>([], { nonNullable: true }),
  });
  /**
   * Undefined until the owner control first emits, and null once it is cleared. The code below
   * treats both as no owner.
   */
  private readonly ownerId = toSignal(this.usersForm.controls.tutor.valueChanges);
  /**
   * The control emits nothing for its starting value, so the empty list is given here as well.
   */
  private readonly pickedIds = toSignal(this.usersForm.controls.supervised.valueChanges, { initialValue: [] });
  protected readonly newTutor = signal<NewPerson | null>(null);
  protected readonly newSupervisedUsers = signal<readonly NewPerson[]>([]);

  private readonly options = computed(() => this.choicesOf(this.allUsers()));
  /**
   * A user without a birthdate is left out, since their age cannot be worked out. Exactly 18 years
   * is enough.
   */
  protected readonly tutors = computed(() =>
    this.options().filter(({ birthdate }) => birthdate && yearsBetween(birthdate, this.maxDate) >= 18),
  );
  /**
   * The owner is not offered among the people to sign up. `filterUsers` covers the other
   * direction, when somebody already picked becomes the owner.
   */
  protected readonly filteredUsers = computed(() => this.options().filter(({ id }) => id !== this.ownerId()));
  /**
   * Follows the order of picking. An id without a matching option adds nothing, because the empty
   * list disappears in `flatMap`.
   */
  protected readonly picked = computed(() =>
    this.pickedIds().flatMap((id) => this.options().find((user) => user.id === id) ?? []),
  );
  /** The owner becomes the tutor of the minors among the club's users. A new owner has no name yet while it is typed. */
  protected readonly accesses = computed((): Access[] => {
    const [newOwner, users] = [this.newTutor(), this.allUsers()];
    const known = users.find(({ id }) => id === this.ownerId());
    const title = this.translate.instant('module.registrations.registration_owner');
    // A new owner goes before a picked one, as in `enrol`. Their `userId` is unset until they have
    // been created.
    const viewer = newOwner ? { id: newOwner.userId, firstName: newOwner.isOpen() ? title : newOwner.name() } : known;
    if (!viewer) return [];
    // Looks at picked users alone, so new people get no entry here. With an owner and two picked
    // users aged 10 and 30, the result is one access, to the child.
    const minors = users.filter((user) => this.pickedIds().includes(user.id) && !isOfAge({ userData: user }));
    return minors.map((person) => ({ as: 'tutor', viewer, person }));
  });
  private readonly notices = viewChildren(AccessNoticeComponent);
  protected readonly isDoubtful = computed(() => this.notices().some((notice) => notice.isDoubtful()));
  protected readonly isEditingSupervised = computed(() => this.newSupervisedUsers().some((person) => person.isOpen()));

  /**
   * Points the submission at the first new person whose form is invalid, or at none. The input is
   * spread over a form and two signals, so whether anything has changed is worked out from all of
   * them.
   */
  protected readonly sending = submission(() => this.newPeople().find(({ form }) => form.invalid)?.form ?? null, {
    isChanged: () => !!this.ownerId() || this.pickedIds().length > 0 || this.newPeople().length > 0,
  });
  /** The platform's reason for not creating somebody. */
  protected readonly refusal = signal('');

  /**
   * Takes the owner out of the people to sign up: with 4 and 7 picked and 7 as the owner, 4
   * remains.
   */
  protected filterUsers(): void {
    const { tutor, supervised } = this.usersForm.controls;
    supervised.setValue(supervised.value.filter((id) => id !== tutor.value));
  }

  /**
   * Clears the picked owner first, so that the new person does not stand beside one.
   */
  protected createTutor(): void {
    this.usersForm.controls.tutor.setValue(null);
    this.newTutor.set(new NewPerson());
  }

  /**
   * Sets a new array, because a signal notices a change by identity and would miss a push into the
   * old one.
   */
  protected createSupervised(): void {
    this.newSupervisedUsers.update((people) => [...people, new NewPerson()]);
  }

  /**
   * Compares the objects themselves, as people who are not created yet have no id to tell them
   * apart.
   */
  protected removeSupervised(person: NewPerson): void {
    this.newSupervisedUsers.update((people) => people.filter((other) => other !== person));
  }

  /**
   * Marks the fields as touched so that their errors can show. An owner alone is not enough:
   * somebody has to be signed up, picked or new. The refusal of an earlier attempt is cleared
   * before the next one starts.
   */
  protected submit(): void {
    for (const { form } of this.newPeople()) form.markAllAsTouched();
    const isEmpty = !this.pickedIds().length && !this.newSupervisedUsers().length;
    this.refusal.set(isEmpty ? 'module.registrations.registration_user_description' : '');
    if (isEmpty) return;
    // The event is emitted after `enrol` has finished, so a failure in any of its steps emits
    // nothing.
    void this.sending.run(async () => this.chosen.emit(await this.enrol()));
  }

  /**
   * The owner comes first, if there is a new one. The empty list that stands for none vanishes in
   * `flat`.
   */
  private newPeople(): NewPerson[] {
    return [this.newTutor() ?? [], this.newSupervisedUsers()].flat();
  }

  /** The form of somebody whom a colleague has deleted meanwhile could not be opened. */
  private async checkPicked(): Promise<void> {
    const { tutor, supervised } = this.usersForm.controls;
    const ids = [tutor.value ?? [], supervised.value].flat();
    // With nobody picked there is nothing to check, and the request is skipped.
    if (!ids.length) return;
    // One request serves both controls, since they are given the same promise.
    const present = firstValueFrom(this.apiUsersService.getClubUsersById(ids));
    for (const control of [tutor, supervised]) await checkChosen(this.injector, control, present);
  }

  /** Asks before somebody is created whom the club seems to know. Whoever is chosen beside them, like a twin, is not them. */
  private async confirmNew(): Promise<void> {
    // Leaves out the owner and the picked users, so that the new people are compared with the rest
    // of the club.
    const others = this.allUsers().filter(({ id }) => id !== this.ownerId() && !this.pickedIds().includes(id));
    for (const { form, userId } of this.newPeople()) {
      // Somebody who already has a user id was created in an earlier attempt, and would otherwise
      // be asked about again.
      const known = userId ? undefined : others.find((user) => seemsToBe(user, personOf(form)));
      if (!known) continue;
      const question = { type: 'create-namesake', subject: whoIs(this.injector, known) } as const;
      // Questions come one at a time. A refusal throws, which ends `enrol` before any user is
      // created.
      if (!(await openConfirmDialog(this.injector, question))) throw new StillEditing();
    }
  }

  private async enrol(): Promise<InSituPeople> {
    await this.checkPicked();
    await this.confirmNew();
    const newTutor = this.newTutor();
    // The owner is created before the others, because the links below need their id.
    const ownerId = newTutor ? await this.userIdOf(newTutor) : this.ownerId();
    const ids: Id[] = [];
    // Picked users are ids and new ones are objects, which `instanceof` tells apart. They are
    // created one after another, so if the second fails, the first already has its id for the next
    // attempt.
    for (const person of [...this.pickedIds(), ...this.newSupervisedUsers()]) {
      const id = person instanceof NewPerson ? await this.userIdOf(person) : person;
      ids.push(id);
    }
    // Reads everybody again, so that the applicants carry what the platform has stored, also for
    // those just created.
    const users = await firstValueFrom(this.apiUsersService.getClubUsersById(ownerId ? [...ids, ownerId] : ids));
    // A user missing from the answer still gives an applicant with their id, because `identityOf`
    // falls back to an empty record and leaves the details undefined.
    const applicantOf = (id: Id) => ({ id, userData: identityOf(users.find((user) => user.id === id)) });
    const currentSupervised = ids.map(applicantOf);
    if (!ownerId) return { currentSupervised, currentTutor: null };
    // Somebody of age can be paid for, but has no tutor.
    for (const person of currentSupervised) if (!isOfAge(person)) await this.link(ownerId, person.id);
    // Reached after all links are made, so any error from them other than the tolerated one keeps
    // the result from being emitted.
    return { currentSupervised, currentTutor: applicantOf(ownerId) };
  }

  /**
   * Creates the person at most once, which makes it possible to submit again after a later step
   * has failed.
   */
  private async userIdOf(person: NewPerson): Promise<Id> {
    if (person.userId) return person.userId;
    const outcome = await this.userCreation.create(person.prepareCSV(), noConsents);
    if (!outcome.user) {
      // Shows the reason together with the person's name, since several people may be created in
      // one go. The error below then stops the remaining steps.
      this.refusal.set(labelled(person.name(), outcome.refusal, this.translate.getCurrentLang()));
      throw new Error('The import created no user');
    }
    // Kept on the person at once, so that the check at the top finds it in a further attempt.
    person.userId = outcome.user.id;
    person.state.set('created');
    return person.userId;
  }

  /** The platform also refuses a relation that somebody of age cannot have, which is no failure. */
  private async link(ownerId: Id, id: Id): Promise<void> {
    try {
      await firstValueFrom(this.apiUsersService.linkTutor(ownerId, id));
    } catch (error) {
      // Just this code is tolerated. Any other error goes on to the caller and ends the sign-up.
      if (errorCode(error) !== 'ESUPERVISEDAGEMAJORITY') throw error;
    }
  }
}

/**
 * Reduces a user to the details that an applicant carries. The default applies to undefined, which
 * is what a search without a match gives.
 */
function identityOf({
  firstName,
  lastName,
  secondSurname,
  birthdate,
  gender,
}: Partial<UserRecord> = {}): ApplicantData {
  // A null gender becomes undefined, while the other members are passed on as they are.
  return { firstName, lastName, secondSurname, birthdate, gender: gender ?? undefined };
}
