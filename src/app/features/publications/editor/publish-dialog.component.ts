import { Component, computed, effect, inject, Injector, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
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
import { outcomeAt } from '@core/requests/api-error';
import { dayOf } from '@core/days/dates';
import type { Day, GameRecord, Id, PublicationDraft } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { GameService } from '@core/services/game.service';
import { mayPublish } from '@core/rights';
import { activeRoutes } from '@layout/guards/route-parameters';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { enableWhile, setEnabled } from '@shared/forms/controls';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import type { PublishDialogData } from '../shared/open-dialogs';
import { addressOfPublication, watchAddress } from '../publication';
import type { PublicationRecord } from '../publication';
import { PublicationVersions } from '../publication-versions.service';
import { isNewsStaff } from '../rights';
import { bodyOf, canonicalVideoLink, languageToWriteIn, movedTo, timeOf, timeShape } from './publication-draft';
import type { PublicationBody } from './publication-draft';
import { PublicationPicturesComponent } from './publication-pictures.component';
import { PublicationTags, tagIcons, tagsOf, tagOfGame } from './publication-tags';
import type { TagKind } from './publication-tags';
import { TagChooserComponent } from './tag-chooser.component';

const longestTitle = 140;
const texts = {
  create: ['module.publications.publish', 'global.button.publish', 'global.button.publishing'],
  translate: ['global.common.translate', 'global.common.translate', 'global.button.publishing'],
  edit: ['module.publications.edit_publication', 'global.button.save_changes', 'global.button.saving'],
};

const field = <T>(start: T) => new FormControl(start, { nonNullable: true });

/** Creates or edits a publication, or translates one into another of the club's languages. */
@Component({
  selector: 'app-publish-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    MatOption,
    MatSelect,
    MatSlideToggle,
    MatTooltip,
    PublicationPicturesComponent,
    RichTextComponent,
    TagChooserComponent,
    TypedTimeDirective,
  ],
  templateUrl: './publish-dialog.component.html',
  styleUrl: './publish-dialog.component.scss',
})
export class PublishDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly apiSocialNetworks = inject(ApiSocialNetworksService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly gameService = inject(GameService);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly versions = inject(PublicationVersions);
  private readonly dialogRef = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly data = inject<PublishDialogData | null>(MAT_DIALOG_DATA);

  protected readonly isTranslation = !!this.data?.translate;
  protected readonly isEdit = !!this.data?.publication && !this.isTranslation;
  protected readonly texts = texts[this.isEdit ? 'edit' : this.isTranslation ? 'translate' : 'create'];

  protected readonly canPublish = mayPublish(this.authService);
  protected readonly isStaff = isNewsStaff(this.authService);
  private readonly isSuperAdmin = this.authService.isSuperAdmin();

  protected readonly languages = this.clubsService.getClubLanguages();
  protected readonly form = new FormGroup({
    title: requiredText('', Validators.maxLength(longestTitle)),
    text: field(''),
    urlVideo: new FormControl('', { nonNullable: true, validators: FormValidators.webAddress }),
    asClub: field(this.isStaff),
    privatePub: field(false),
    postOnFacebook: field(false),
    postOnTwitter: field(false),
    emailNotification: field(false),
    pushNotification: field(false),
    languageId: field<Id | undefined>(languageToWriteIn(this.languages, this.clubsService.getLanguageInUse()?.id)?.id),
    datepicker: new FormControl<Day | null>(null),
    time: new FormControl('', { nonNullable: true, validators: Validators.pattern(timeShape) }),
  });
  private readonly values = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });

  /** The version that is changed or translated. */
  protected readonly source = recordEditor('publication', {
    load: () => {
      const version = this.canPublish && this.data?.publication;
      return version ? this.versions.load(version) : null;
    },
    form: {
      getRawValue: () => this.content(),
      patchValue: (values) => this.show(values),
      get: (field) => this.form.get(field === 'isPrivate' ? 'privatePub' : field === 'date' ? 'datepicker' : field),
    },
    // A translation takes over only who may read it.
    values: (publication) => (this.isEdit ? bodyOf(publication) : { isPrivate: publication.isPrivate }),
    labels: { text: 'global.common.description' },
  });
  private readonly stored = computed<PublicationRecord | null>(() => (this.isEdit ? this.source.stored() : null));
  protected readonly original = computed<PublicationRecord | null>(() =>
    this.isTranslation ? this.source.stored() : null,
  );
  protected readonly languagesUsed = computed(() => {
    const original = this.original();
    return original ? [original, ...(original.relatedPublications ?? [])].map(({ languageId }) => languageId) : [];
  });
  /** Why there is nothing to translate. Somebody may have written this version since the list was loaded. */
  protected readonly obstacle = computed(() => {
    const isWritten = (language: Id | undefined) => !!language && this.languagesUsed().includes(language);
    if (!this.isTranslation || !this.source.isReady()) return '';
    if (this.languages.every(({ id }) => isWritten(id))) return 'module.publications.in_all_languages';
    return isWritten(this.data!.translateLanguage) ? 'module.publications.already_translated' : '';
  });

  /** Only the club's own publications can send notifications or have their date changed. */
  protected readonly isByClub = computed(() => {
    const stored = this.stored();
    return stored ? !stored.userId : this.values().asClub;
  });
  protected readonly language = computed(() => this.languages.find(({ id }) => id === this.values().languageId));
  protected readonly today = dayOf(new Date());
  protected readonly editsDate = signal(false);

  protected readonly storedVideo = computed(() => {
    const video = this.stored()?.card.video;
    return video ? watchAddress(video) : '';
  });
  protected readonly storedImages = computed(() => this.stored()?.card.images ?? []);
  protected readonly hasImages = signal(false);
  protected readonly hasVideo = signal(false);
  private readonly pictures = viewChild(PublicationPicturesComponent);
  protected readonly photosLeft = computed(() => this.pictures()?.countLeft() ?? 0);

  private readonly others = computed(() => {
    const stored = this.stored();
    const selected = stored ? [{ ...stored, relatedPublications: stored.relatedPublications ?? [] }] : [];
    return this.versions.othersOf(selected, signal(true)).option;
  });
  /** Asks whether the other languages follow when the publication is made private or public. */
  protected readonly othersOption = computed(() =>
    this.values().privatePub === this.stored()?.isPrivate ? undefined : this.others(),
  );

  protected readonly tags = new PublicationTags();
  protected readonly choosing = signal<TagKind | null>(null);
  protected readonly tagButtons = (
    [
      ['team', 'global.common.team'],
      ['category', 'global.common.category'],
      ['game', 'global.common.game'],
    ] as const
  )
    .filter(([kind]) => kind !== 'category' || this.isStaff)
    .map(([kind, text]) => ({ kind, text, icon: tagIcons[kind] }));

  private readonly config = this.clubsService.getClubData()?.clubConfig;
  protected readonly hasFacebook = !!this.config?.facebookPageId;
  protected readonly hasTwitter = !!this.config?.twitterToken;
  protected readonly isFacebookInvalid = signal(false);

  protected readonly sending = submission(this.form);

  constructor() {
    const game = this.gameInView();
    if (game && this.data && !this.data.publication) this.tags.start([tagOfGame(game)]);

    // A link whose section is closed is not sent.
    enableWhile(this.form.controls.urlVideo, this.hasVideo);
    const { asClub, postOnFacebook, postOnTwitter } = this.form.controls;
    effect(() => {
      const isOpen = !this.values().privatePub;
      setEnabled(asClub, isOpen && !this.isSuperAdmin);
      setEnabled(postOnFacebook, isOpen && this.hasFacebook && !this.isFacebookInvalid());
      setEnabled(postOnTwitter, isOpen && this.hasTwitter);
    });
  }

  protected changePrivacy(isPrivate: boolean): void {
    // What is private in another language may not be ready for everybody.
    this.others()?.isOn.set(isPrivate);
    this.form.patchValue({ asClub: true, postOnFacebook: false, postOnTwitter: false });
  }

  protected tagItems(kind: TagKind): void {
    this.choosing.update((open) => (open === kind ? null : kind));
  }

  /** Checks the link first, because the club's page may have been unlinked on Facebook. */
  protected async facebookChange(isOn: boolean): Promise<void> {
    if (!isOn) return;
    const link = await firstValueFrom(this.apiSocialNetworks.getFacebookCredentials()).catch(() => null);
    if (!link || link.valid) return;
    this.isFacebookInvalid.set(true);
    this.form.controls.postOnFacebook.setValue(false);
  }

  protected async publish(): Promise<void> {
    if (this.photosLeft()) return;
    const { datepicker, time } = this.form.controls;
    if (datepicker.invalid || time.invalid) this.editsDate.set(true);
    const hasNewVideo = this.hasVideo() && this.form.controls.urlVideo.dirty;
    const errorKeys = {
      400: hasNewVideo ? 'module.publications.video_refused' : 'global.state.action_failed',
      409: 'module.publications.already_translated',
      unanswered: outcomeAt(this.isEdit ? addressOfPublication(this.data!.publication!) : '/'),
    };
    await this.sending.run(async () => {
      await this.source.save((body, present) =>
        this.isEdit ? this.saveChanges(body, present!) : this.create(body, present),
      );
      this.dialogRef.close();
    }, errorKeys);
  }

  private async create(content: PublicationBody, original: PublicationRecord | null): Promise<void> {
    const { emailNotification, pushNotification, postOnFacebook, postOnTwitter, asClub } = this.form.getRawValue();
    const language = this.language()!;
    const master = this.data ? original?.publicationMasterId : '-1';
    const hiddenOriginal = original?.active === false ? original : null;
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
    if (hiddenOriginal) {
      const hiding = this.apiPublicationsService.changeActiveStatus(hiddenOriginal.clubId, id, { active: false });
      const isHidden = await attempt(this.injector, hiding);
      if (isHidden && !content.isPrivate)
        await attempt(this.injector, this.versions.setPrivate([{ id, languageId: language.id }], false));
    }
    const opening = this.sending.goOn(`/publication/${publicationMasterId}`);
    // The page shows the version in the language in use, which may be the original.
    if (this.isTranslation)
      void opening.then(() => showSuccess(this.injector, 'module.publications.translation_saved'));
    if (postOnTwitter) this.postOnTwitter(id);
  }

  /** The holder keeps a game after its page has been left. */
  private gameInView(): GameRecord | null {
    const game = this.gameService.getGame();
    const pages = activeRoutes(this.router.routerState.snapshot);
    return pages.some(({ params }) => params['gameId'] === game?.id) ? game : null;
  }

  private show({ title, text, isPrivate, date }: Partial<PublicationBody>): void {
    const version = this.source.stored();
    if (version && !this.source.isReady()) return this.isEdit ? this.fill(version) : this.startTranslation(version);
    this.form.patchValue({
      ...(title !== undefined && { title }),
      ...(text !== undefined && { text }),
      ...(isPrivate !== undefined && { privatePub: isPrivate }),
      ...(date && { datepicker: dayOf(date), time: timeOf(date) }),
    });
  }

  private fill({ card, isPrivate, date, userId }: PublicationRecord): void {
    this.form.reset({
      ...{ title: card.title, text: card.text ?? '', urlVideo: this.storedVideo(), asClub: !userId },
      ...{ privatePub: isPrivate, datepicker: dayOf(date), time: timeOf(date) },
    });
    this.tags.start(tagsOf(card));
    this.hasImages.set(card.images.length > 0);
    this.hasVideo.set(!!card.video);
  }

  /** A translation starts with the tags of its original, but the links between those belong to the original. */
  private startTranslation({ card, isPrivate }: PublicationRecord): void {
    const used = this.languagesUsed().filter((id) => id !== null);
    const { translateLanguage } = this.data!;
    const inUse = this.clubsService.getLanguageInUse()?.id;
    const language = languageToWriteIn(this.languages, inUse, { translateLanguage, languagesUsed: used });
    this.form.patchValue({ privatePub: isPrivate, languageId: language?.id });
    const tags = tagsOf(card).filter(({ kind }) => kind !== 'category' || this.isStaff);
    this.tags.start(tags.map(({ kind, id, name }) => ({ kind, id, name })));
  }

  private async saveChanges(body: PublicationBody, present: PublicationRecord): Promise<void> {
    const { isPrivate } = body;
    const tags = tagsOf(present.card);
    const isNew = (kind: TagKind) => (id: Id) => !tags.some((tag) => tag.kind === kind && tag.id === id);
    await this.versions.save(present, {
      ...body,
      teams: body.teams.filter(isNew('team')),
      games: body.games.filter(isNew('game')),
    });
    // Nobody was asked about a translation that a colleague has just added, which must not stay public alone.
    if (isPrivate !== present.isPrivate && (this.others()?.isOn() ?? isPrivate))
      await this.versions.setPrivate(present.relatedPublications ?? [], isPrivate);
    for (const tag of this.tags.toUnlink) {
      const isLinked = tags.some(({ idLabel }) => idLabel === tag.idLabel);
      if (isLinked) await firstValueFrom(this.apiPublicationsService.deleteTag(tag.idLabel!, present.id));
      this.tags.forget(tag);
    }
  }

  /** Returns the fields common to creating and editing. Images are included even if their section is closed. */
  private content(): PublicationBody {
    const { title, text, privatePub, urlVideo, datepicker, time } = this.form.getRawValue();
    const [stored, storedVideo] = [this.stored(), this.storedVideo()];
    const link = this.hasVideo() ? urlVideo.trim() : '';
    const video = link && link !== storedVideo ? canonicalVideoLink(link) : storedVideo;
    return {
      isPrivate: privatePub,
      title,
      text,
      games: this.tags.idsToSend('game'),
      categories: this.tags.idsToSend('category'),
      teams: this.tags.idsToSend('team'),
      images: this.pictures()?.images() ?? this.storedImages(),
      ...(video && { video }),
      ...(stored && !stored.userId && { date: movedTo(stored.date, datepicker, time) }),
    };
  }

  private postOnTwitter(publication: Id): void {
    if (!environment.outside.twitterApi) return;
    const { id, name } = this.clubsService.getClubData()!;
    this.apiSocialNetworks.autoPostTwitter(name, id, publication).subscribe({ error: () => undefined });
  }
}
