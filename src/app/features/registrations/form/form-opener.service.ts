/*
 * Turns a request or an applicant into a SignUpForm that is already filled. open loads the
 * countries, schemas and sections, takes the content from the request or else from what is known
 * of the applicant, and then builds the form. The same step fills the shared FormLists, which has
 * to happen after the form exists because followAddress reads its controls. refill makes another
 * form from the same schemas without loading anything.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiUsersService } from '@communications/api-users.service';
import type {
  Applicant,
  FormAnswers,
  Id,
  InscriptionSchemas,
  Json,
  MergedInscriptionData,
  SportSectionRecord,
  Tutor,
} from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { amountText, injectDecimalMark } from '@shared/forms/typed-amount/amount-text';
import type { DecimalMark } from '@shared/forms/typed-amount/amount-text';
import { storedValues } from '../schema/answers';
import { RunningSignUp } from '../sign-up/running-sign-up.service';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { FormLists } from './form-lists.service';
import { SignUpForm } from './sign-up-form';
import type { FormContent, FormMode } from './sign-up-form';
import { FormTutors, hasAccount, isOfAge, listTutors } from './tutors';

/**
 * With a request the content comes from it alone, and applicant and activeTutor are not read.
 * Without one, a missing applicant counts as an empty one.
 */
export interface Opening {
  mode: FormMode;
  inscriptionIds: Id[];
  request?: MergedInscriptionData | null;
  applicant?: Applicant;
  activeTutor?: Applicant | null;
}

/** Loads all that one sign-up form needs, and builds it already filled. */
@Injectable()
export class FormOpener {
  private readonly apiCountriesService = inject(ApiCountriesService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly converters = inject(GlobalInscriptionsService);
  private readonly decimalMark = injectDecimalMark();
  private readonly lists = inject(FormLists);
  private readonly running = inject(RunningSignUp);

  async open(opening: Opening, abortSignal: AbortSignal): Promise<SignUpForm> {
    const { mode, inscriptionIds, request } = opening;
    // The three loads do not depend on each other, so they run side by side. If one fails, open
    // rejects before any list is touched.
    const [countries, schemas, sections] = await Promise.all([
      firstValueFrom(this.apiCountriesService.getCountries()),
      firstValueFrom(this.apiInscriptionsService.getInscriptionSchemas(inscriptionIds, !!request, !!request)),
      firstValueFrom(this.apiSectionsService.getAllSections()),
    ]);
    // An applicant's content needs the schemas, so it can only be loaded after them. A request
    // brings its own answers and needs no further call.
    const content = request ? contentOfRequest(request) : await this.contentOfApplicant(opening, schemas);
    // The lists and the converters serve the form on screen, which a late response must not disturb.
    abortSignal.throwIfAborted();
    // From here on nothing is awaited, so the form and the lists change together and no other
    // opening can come in between.
    const stored = asTyped(content.stored, this.decimalMark);
    // stored stands after the spread so that the typed texts replace the raw numbers in
    // content.stored.
    const form = new SignUpForm(this.converters, { mode, schemas, ...content, stored });
    this.lists.countries.set(countries);
    this.lists.sportIds.set(sportsOf(schemas, sections, mode));
    // Clears the positions left by an earlier team choice. Otherwise listOf would still prefer
    // them to those of the sports set above.
    this.lists.teamPositions.set(undefined);
    this.lists.followAddress(form.group);
    return form;
  }

  /** Returns the same form with other answers. Only one of its forms may be on screen. */
  refill({ schemas }: SignUpForm, answers: Partial<FormAnswers>): SignUpForm {
    // Answers go through the same two conversions as in open, so both forms hold their values in
    // the same format.
    const stored = asTyped(storedAnswers(answers), this.decimalMark);
    // Only the schemas carry over: tutors, accepted conditions and progress of the first form are
    // not passed on.
    return new SignUpForm(this.converters, { mode: 'editing', schemas, stored });
  }

  private async contentOfApplicant(
    { applicant = {}, activeTutor }: Opening,
    schemas: InscriptionSchemas,
  ): Promise<Omit<FormContent, 'mode' | 'schemas'>> {
    // Without an account there is nothing to look up, so known and stored stay empty and neither
    // request is sent.
    const id = hasAccount(applicant) ? applicant.id : undefined;
    const needsTutors = !isOfAge(applicant, this.authService.getMe());
    const [known, stored] = await Promise.all([
      id ? this.knownData(id, schemas) : {},
      id && needsTutors ? firstValueFrom(this.apiUsersService.getTutors(id)) : [],
    ]);
    const listed = listTutors(applicant, stored, activeTutor, needsTutors);
    const created: readonly Tutor[] = this.running.record().createdTutors;
    // An applicant of age still gets a FormTutors, but without the tutors created during this
    // sign-up and with 0 instead of the schemas' tutorNumber. The progress is spread last, so its
    // values win over those above it.
    return {
      stored: storedValues([{ gender: applicant.userData?.gender || null }, known]),
      tutors: needsTutors ? new FormTutors(listed, created, schemas.tutorNumber ?? 0) : new FormTutors(listed, [], 0),
      asksTutors: needsTutors,
      asksConsent: !this.authService.isLoggedIn(),
      ...this.running.progressOf(applicant),
    };
  }

  /** Reads what the club knows of a person, as far as the form asks for it. */
  async knownData(user: Id, { zaldekForm }: InscriptionSchemas): Promise<Json> {
    // A form without properties asks for nothing, so the request is skipped.
    if (!Object.keys(zaldekForm?.properties ?? {}).length) return {};
    return firstValueFrom(this.apiUsersService.getDataForInscription(user, { schema: JSON.stringify(zaldekForm) }));
  }
}

/** Writes numbers with decimals, such as a weight, as people type them. */
export function asTyped(stored: Json, mark: DecimalMark): Json {
  // Only fractions change: 72.5 becomes text with the given mark, while 72 stays a number. The
  // check covers the top level, so a number inside a nested object is left as it is.
  const text = (value: unknown) =>
    typeof value === 'number' && !Number.isInteger(value) ? amountText(value, mark) : value;
  return Object.fromEntries(Object.entries(stored).map(([key, value]) => [key, text(value)]));
}

function contentOfRequest(request: MergedInscriptionData): Pick<FormContent, 'stored' | 'accepted'> {
  const { data: zaldekForm, playerData: playerForm, auxForm, inscriptionRequestCheckForm: accepted } = request;
  return { stored: storedAnswers({ zaldekForm, playerForm, auxForm }), accepted: accepted ?? [] };
}

const storedAnswers = ({ zaldekForm, playerForm, auxForm }: { [Name in keyof FormAnswers]?: Json | null }) =>
  storedValues([zaldekForm, playerForm], auxForm);

/** Returns the sport of each section of the registrations, or else of each section of the club. */
function sportsOf({ inscriptions = [] }: InscriptionSchemas, sections: SportSectionRecord[], mode: FormMode): Id[] {
  // If the registrations name sections 3 and 5, and these have sports 1 and 2, the result is [1,
  // 2]. If none of the named sections is found, or in the mode 'teamAssign', own is empty and
  // every section of the club counts.
  const ids = inscriptions.flatMap((inscription) => inscription.sections ?? []);
  const own = mode === 'teamAssign' ? [] : sections.filter(({ id }) => ids.includes(id));
  return (own.length ? own : sections).map(({ sportId }) => sportId);
}
