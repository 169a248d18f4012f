/*
 * Gathers the text, tags, language and outlets of a new publication in one form and sends them as
 * a single draft. When the dialog data holds an original, its stored version is loaded first and
 * fills in privacy, tags and language through `show`. Publishing runs through `original.submit`,
 * which hands the content and the stored original to `create`, then closes the dialog. An effect
 * keeps the club and outlet switches in step with privacy. Field initializers read earlier fields,
 * so their order matters.
 */
import { Component, computed, effect, inject, Injector, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { firstValueFrom, map } from 'rxjs';
import { environment } from '@environments/environment';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiSocialNetworksService } from '@communications/api-social-networks.service';
import type { GameRecord, Id, PublicationDraft } from '@core/records';
import { outcomeAt } from '@core/requests/api-error';
import { mayPublish } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { GameService } from '@core/services/game.service';
import { activeRoutes } from '@layout/guards/route-parameters';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { setEnabled } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { recordForm } from '@shared/forms/record-form';
import type { PublicationRecord } from '../publication';
import { PublicationVersions } from '../publication-versions.service';
import { isNewsStaff } from '../rights';
import type { PublishDialogData } from '../shared/open-dialogs';
import { languageToWriteIn } from './publication-draft';
import type { PublicationBody } from './publication-draft';
import { PublicationFieldsComponent } from './publication-fields.component';
import { field, PublicationForm } from './publication-form';
import { tagOfGame, tagsOf } from './publication-tags';

/** Creates a publication, which may translate another one. */
@Component({
  selector: 'app-publish-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    MatCheckbox,
    MatOption,
    MatSelect,
    MatSlideToggle,
    MatTooltip,
    PublicationFieldsComponent,
  ],
  templateUrl: './publish-dialog.component.html',
  styleUrl: './editor.scss',
})
export class PublishDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly apiSocialNetworks = inject(ApiSocialNetworksService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly versions = inject(PublicationVersions);
  private readonly dialogRef = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly data = inject<PublishDialogData | null>(MAT_DIALOG_DATA);

  /**
   * Dialog data has three cases: null, a record without an original, and a record with one. Only
   * the last is a translation, but `create` and the constructor also tell the first two apart.
   */
  protected readonly isTranslation = !!this.data?.original;
  private readonly canPublish = mayPublish(this.authService);
  protected readonly isStaff = isNewsStaff(this.authService);

  protected readonly languages = this.clubsService.getClubLanguages();
  protected readonly post = new PublicationForm();
  /**
   * `languageFor` runs while this field is initialized, so `languages`, `clubsService` and `data`
   * must stay declared above it.
   */
  protected readonly form = new FormGroup({
    ...this.post.controls,
    asClub: field(this.isStaff),
    postOnFacebook: field(false),
    postOnTwitter: field(false),
    emailNotification: field(false),
    pushNotification: field(false),
    languageId: field<Id | undefined>(this.languageFor()),
  });
  /**
   * The emitted value leaves out disabled controls, so it is replaced by the raw value. The
   * initial value is needed because `valueChanges` emits nothing on subscribing.
   */
  protected readonly values = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });
  protected readonly language = computed(() => this.languages.find(({ id }) => id === this.values().languageId));

  /** The version that is translated. */
  protected readonly original = recordForm('publication', {
    // Without the right to publish, or without an original, nothing is requested.
    load: () => (this.canPublish && this.data?.original ? this.versions.load(this.data.original) : null),
    form: {
      // The record form reads only the content from here. Language and switches lie outside that
      // body, so `create` takes them from the whole form.
      getRawValue: () => this.post.getRawValue(),
      patchValue: (values) => this.show(values),
      control: () => this.form,
    },
    // A translation takes over only who may read it.
    values: ({ isPrivate }) => ({ isPrivate }),
    onlyNew: ['title', 'text', 'images', 'categories', 'teams', 'games'],
  });
  /**
   * The original counts as a used language along with its related versions. Versions in '11' and
   * '13' give ['11', '13'], while one without a language adds nothing.
   */
  protected readonly languagesUsed = computed(() => {
    const original = this.original.stored();
    const versions = original ? [original, ...(original.relatedPublications ?? [])] : [];
    return versions.flatMap(({ languageId }) => languageId ?? []);
  });
  /** Why there is nothing to write. Somebody may have translated the publication since the list was loaded. */
  protected readonly obstacle = computed(() => {
    const isWritten = (language: Id | undefined) => !!language && this.languagesUsed().includes(language);
    if (!this.canPublish) return 'module.publications.no_permission';
    // The check needs `isTranslation`, because `every` is also true for an empty list of
    // languages. Until the original has loaded, no language counts as written.
    if (this.isTranslation && this.languages.every(({ id }) => isWritten(id)))
      return 'module.publications.in_all_languages';
    return isWritten(this.data?.translateLanguage) ? 'module.publications.already_translated' : '';
  });

  private readonly config = this.clubsService.getClubData()?.clubConfig;
  protected readonly hasFacebook = !!this.config?.facebookPageId;
  protected readonly hasTwitter = !!this.config?.twitterToken;
  /**
   * Set when the link check fails, and read by the effect, which then keeps the Facebook switch
   * disabled.
   */
  protected readonly isFacebookInvalid = signal(false);

  constructor() {
    const game = this.gameInView();
    // Null data gets no tag even on a game's page. An empty record does, while a translation takes
    // its tags from the original instead.
    if (game && this.data && !this.isTranslation) this.post.tags.start([tagOfGame(game)]);

    const { asClub, postOnFacebook, postOnTwitter } = this.form.controls;
    // Reading `values()` reruns this when privacy changes. A private publication disables all
    // three controls. For an open one, each outlet also needs its club setting, and a super admin
    // still cannot change `asClub`.
    effect(() => {
      const isOpen = !this.values().isPrivate;
      setEnabled(asClub, isOpen && !this.authService.isSuperAdmin());
      setEnabled(postOnFacebook, isOpen && this.hasFacebook && !this.isFacebookInvalid());
      setEnabled(postOnTwitter, isOpen && this.hasTwitter);
    });
  }

  /** Whoever publishes in their own name does not see the switches, which must not stay on then. */
  protected turnSwitchesOff(): void {
    const isOff = { emailNotification: false, pushNotification: false, postOnFacebook: false, postOnTwitter: false };
    // `patchValue` leaves the language, the content and `asClub` as they are.
    this.form.patchValue(isOff);
  }

  /** Checks the link first, because the club's page may have been unlinked on Facebook. */
  protected async facebookChange(isOn: boolean): Promise<void> {
    if (!isOn) return;
    // A failed request becomes null, which counts as no verdict: the switch stays on, and only an
    // answer that is not valid turns it off.
    const link = await firstValueFrom(this.apiSocialNetworks.getFacebookCredentials()).catch(() => null);
    if (!link || link.valid) return;
    this.isFacebookInvalid.set(true);
    // `create` reads raw values, which include disabled controls, so the switch has to hold false
    // and not merely be disabled.
    this.form.controls.postOnFacebook.setValue(false);
  }

  /**
   * For a translation, `submit` reads the original again before calling `create`, so privacy and
   * activity are judged by its state at that moment.
   */
  protected publish(): Promise<void> {
    return this.original.submit(
      (body, original) => this.create(body, original),
      () => this.dialogRef.close(),
      { ...this.post.errorKeys(), unanswered: outcomeAt('/') },
    );
  }

  private async create(content: PublicationBody, original: PublicationRecord | null): Promise<void> {
    const { emailNotification, pushNotification, postOnFacebook, postOnTwitter, asClub } = this.form.getRawValue();
    // The selected id must match one of `languages`; otherwise this is undefined and building the
    // draft throws.
    const language = this.language()!;
    // Null data sends '-1', an empty record leaves the key out of the draft, and a translation
    // sends the master id of its original, such as '71'.
    const master = this.data ? original?.publicationMasterId : '-1';
    // Holds the original only if it is inactive, and null if it is active or there is none.
    const hiddenOriginal = original?.active ? null : original;
    // Later keys win: the content may replace the empty video, but not the privacy, language or
    // master id set after it.
    const draft: PublicationDraft = {
      ...{ asClub, emailNotification, pushNotification, postOnFacebook, postOnTwitter },
      video: '',
      ...content,
      // A new publication is visible at first, which the translation of a hidden one must not be to the public.
      isPrivate: content.isPrivate || !!hiddenOriginal,
      textForFacebook: '',
      textForTwitter: '',
      languageId: language.id,
      languageCode: language.language.code,
      ...(master && { publicationMasterId: master }),
    };
    const { id, publicationMasterId } = await firstValueFrom(this.apiPublicationsService.publishPublication(draft));
    // The order keeps the text from the public. With a hidden, open original, the version is
    // created private, then made inactive, and only then opened. If hiding does not succeed, it
    // stays private.
    if (hiddenOriginal) {
      const hiding = this.apiPublicationsService.changeActiveStatus(hiddenOriginal.clubId, id, { active: false });
      const isHidden = await attempt(this.injector, hiding);
      if (isHidden && !content.isPrivate)
        await attempt(this.injector, this.versions.setPrivate([{ id, languageId: language.id }], false));
    }
    // Navigation is not awaited, so the dialog can close while it runs. The success message waits
    // for it.
    const opening = goOn(this.injector, `/publication/${publicationMasterId}`);
    // The page shows the version in the language in use, which may be the original.
    if (original) void opening.then(() => showSuccess(this.injector, 'module.publications.translation_saved'));
    if (postOnTwitter) this.postOnTwitter(id);
  }

  /** The holder keeps a game after its page has been left. */
  private gameInView(): GameRecord | null {
    // `inject` works only in an injection context, so this method may be called from the
    // constructor but not from an event handler.
    const game = inject(GameService).getGame();
    const pages = activeRoutes(inject(Router).routerState.snapshot);
    // With game '5' held, '/games/5' yields it and '/' yields null. If no game is held, both ids
    // can be undefined and match, but the result is still null.
    return pages.some(({ params }) => params['gameId'] === game?.id) ? game : null;
  }

  private show(values: Partial<PublicationBody>): void {
    const original = this.original.stored();
    // Tags and language are set only until the record form is ready, so that a later filling does
    // not replace what the user has chosen since.
    if (original && !this.original.isReady()) this.startTranslation(original);
    this.post.patchValue(values);
  }

  /** A translation starts with the tags of its original, but the links between those belong to the original. */
  private startTranslation({ card }: PublicationRecord): void {
    // Category tags are carried over only for news staff.
    const tags = tagsOf(card).filter(({ kind }) => kind !== 'category' || this.isStaff);
    this.post.tags.start(tags.map(({ kind, id, name }) => ({ kind, id, name })));
    // The language chosen at construction could not take the used ones into account, because the
    // original had not been loaded yet.
    this.form.controls.languageId.setValue(this.languageFor(this.languagesUsed()));
  }

  /**
   * The empty default serves the first call, made before any version is known. With languages '11'
   * and '13' and an original in '11', the later call gives '13'.
   */
  private languageFor(languagesUsed: Id[] = []): Id | undefined {
    const inUse = this.clubsService.getLanguageInUse()?.id;
    const { translateLanguage } = this.data ?? {};
    return languageToWriteIn(this.languages, inUse, { translateLanguage, languagesUsed })?.id;
  }

  private postOnTwitter(publication: Id): void {
    if (!environment.outside.twitterApi) return;
    const { id, name } = this.clubsService.getClubData()!;
    // The publication exists by now, so a failed post is swallowed and does not affect the
    // dialog's outcome.
    this.apiSocialNetworks.autoPostTwitter(name, id, publication).subscribe({ error: () => undefined });
  }
}
