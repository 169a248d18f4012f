import { Component, computed, effect, inject, Injector, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { environment } from '@environments/environment';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiSocialNetworksService } from '@communications/api-social-networks.service';
import { outcomeAt } from '@core/api-error';
import { dayOf } from '@core/dates';
import type { Day, GameRecord, Id, PublicationChanges, PublicationDraft } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import type { ClubLanguage } from '@core/services/clubs.service';
import { GameService } from '@core/services/game.service';
import { mayPublish } from '@core/rights';
import { activeRoutes } from '@layout/guards/route-parameters';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt } from '@shared/feedback/attempt';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { enableWhile, setEnabled } from '@shared/forms/controls';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';
import type { PublishDialogData } from '../shared/open-dialogs';
import { watchAddress } from '../publication';
import type { PublicationRecord } from '../publication';
import { PublicationVersions } from '../publication-versions.service';
import { isNewsStaff } from '../rights';
import { canonicalVideoLink, languageToWriteIn, movedTo, timeOf, timeShape } from './publication-draft';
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
    MatButton,
    MatCheckbox,
    MatOption,
    MatSelect,
    MatSlideToggle,
    MatTooltip,
    PublicationPicturesComponent,
    RichTextComponent,
    TagChooserComponent,
    TranslatePipe,
  ],
  templateUrl: './publish-dialog.component.html',
  styleUrl: './publish-dialog.component.scss',
})
export class PublishDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly apiSocialNetworks = inject(ApiSocialNetworksService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly gameService = inject(GameService);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly versions = inject(PublicationVersions);
  private readonly dialogRef = inject<MatDialogRef<unknown, PublicationRecord>>(MatDialogRef);
  private readonly data = inject<PublishDialogData | null>(MAT_DIALOG_DATA);

  /** The publication to change, as it is stored. */
  private readonly stored = this.data?.publication;
  protected readonly storedVideo = this.stored?.card.video ? watchAddress(this.stored.card.video) : '';
  protected readonly original = this.data?.original;
  protected readonly isEdit = !!this.stored;
  protected readonly texts = texts[this.isEdit ? 'edit' : this.data?.translate ? 'translate' : 'create'];

  protected readonly canPublish = mayPublish(this.authService);
  protected readonly isStaff = isNewsStaff(this.authService);
  private readonly isSuperAdmin = this.authService.isSuperAdmin();

  protected readonly languages = this.clubsService.getClubLanguages();
  protected readonly languagesUsed = this.data?.languagesUsed ?? [];

  protected readonly form = new FormGroup({
    title: new FormControl(this.stored?.card.title ?? '', {
      nonNullable: true,
      validators: [Validators.required, notBlank, Validators.maxLength(longestTitle)],
    }),
    text: field(this.stored?.card.text ?? ''),
    urlVideo: new FormControl(this.storedVideo, { nonNullable: true, validators: FormValidators.webAddress }),
    asClub: field(this.stored ? !this.stored.userId : this.isStaff),
    privatePub: field(!!(this.stored ?? this.data?.original)?.isPrivate),
    postOnFacebook: field(false),
    postOnTwitter: field(false),
    emailNotification: field(false),
    pushNotification: field(false),
    languageId: field<Id | undefined>(
      languageToWriteIn(this.languages, this.clubsService.getLanguageInUse()?.id, this.data ?? {})?.id,
    ),
    datepicker: new FormControl<Day | null>(this.stored ? dayOf(this.stored.date) : null),
    time: new FormControl(this.stored ? timeOf(this.stored.date) : '', {
      nonNullable: true,
      validators: Validators.pattern(timeShape),
    }),
  });
  private readonly values = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });

  /** Only the club's own publications can send notifications or have their date changed. */
  protected readonly isByClub = computed(() => (this.stored ? !this.stored.userId : this.values().asClub));
  protected readonly language = computed(() => this.languages.find(({ id }) => id === this.values().languageId));
  protected readonly today = dayOf(new Date());
  protected readonly editsDate = signal(false);

  protected readonly storedImages = this.stored?.card.images ?? [];
  protected readonly hasImages = signal(this.storedImages.length > 0);
  protected readonly hasVideo = signal(!!this.storedVideo);
  private readonly pictures = viewChild(PublicationPicturesComponent);
  protected readonly photosLeft = computed(() => this.pictures()?.countLeft() ?? 0);

  private readonly otherVersions = this.stored?.relatedPublications ?? [];
  private readonly others = this.versions.othersOf(
    this.stored ? [{ ...this.stored, relatedPublications: this.otherVersions }] : [],
    true,
  );
  /** Asks whether the other languages follow when the publication is made private or public. */
  protected readonly othersOption = computed(() =>
    this.stored && this.values().privatePub !== this.stored.isPrivate ? this.others.option : undefined,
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
    if (this.stored) this.tags.start(tagsOf(this.stored.card));
    else if (game && this.data && !this.data.translate) this.tags.start([tagOfGame(game)]);

    // A link whose section is closed is not sent.
    enableWhile(this.form.controls.urlVideo, this.hasVideo);
    const { asClub, privatePub, postOnFacebook, postOnTwitter } = this.form.controls;
    privatePub.valueChanges.subscribe((isPrivate) => {
      // What is private in another language may not be ready for everybody.
      this.others.option?.isOn.set(isPrivate);
      asClub.setValue(true);
      postOnFacebook.setValue(false);
      postOnTwitter.setValue(false);
    });
    effect(() => {
      const isOpen = !this.values().privatePub;
      setEnabled(asClub, isOpen && !this.isSuperAdmin);
      setEnabled(postOnFacebook, isOpen && this.hasFacebook && !this.isFacebookInvalid());
      setEnabled(postOnTwitter, isOpen && this.hasTwitter);
    });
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
      unanswered: outcomeAt(this.stored ? `/publication/${this.stored.publicationMasterId}` : '/'),
    };
    await this.sending.run(
      () => (this.stored ? this.saveChanges(this.stored) : this.createNewPublication()),
      errorKeys,
    );
  }

  private async createNewPublication(): Promise<void> {
    const { emailNotification, pushNotification, postOnFacebook, postOnTwitter, asClub } = this.form.getRawValue();
    const language = this.language()!;
    const master = this.data ? this.data.masterId : '-1';
    const content = this.content();
    const hiddenOriginal = this.original?.active === false ? this.original : null;
    const draft: PublicationDraft = {
      ...{ asClub, emailNotification, pushNotification, postOnFacebook, postOnTwitter },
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
    // The user may have closed the dialog while the response was long in coming.
    if (this.data?.translate && this.dialogRef.getState() === MatDialogState.OPEN) this.switchTo(language);
    void this.sending.goOn(`/publication/${publicationMasterId}`);
    if (postOnTwitter) this.postOnTwitter(id);
    this.apiPublicationsService.getUpdatePublications().subscribe({ error: () => undefined });
    this.dialogRef.close();
  }

  /** All versions of a publication share one URL, in which the language selects the version. */
  private switchTo(language: ClubLanguage): void {
    const lastLanguage = this.clubsService.getLanguageInUseCode();
    if (!language.active || language.id === this.clubsService.getLanguageInUse()?.id) return;
    this.appService.broadcast('changeLanguage', { lastLanguage, language });
  }

  /** The holder keeps a game after its page has been left. */
  private gameInView(): GameRecord | null {
    const game = this.gameService.getGame();
    const pages = activeRoutes(this.router.routerState.snapshot);
    return pages.some(({ params }) => params['gameId'] === game?.id) ? game : null;
  }

  private async saveChanges({ id, publicationMasterId, userId, date, ...stored }: PublicationRecord): Promise<void> {
    // Saves the language version that was opened, regardless of the UI language.
    const language = [stored.languageCode ?? '', stored.languageId] as const;
    const { datepicker, time } = this.form.getRawValue();
    const { video, ...content } = this.content();
    const changes: PublicationChanges = {
      ...content,
      ...(video && { video }),
      ...(!userId && { date: movedTo(date, datepicker, time) }),
    };
    await firstValueFrom(this.apiPublicationsService.editPublication(publicationMasterId, changes, ...language));
    if (this.othersOption()) {
      const included = this.others.included();
      const versions = this.otherVersions.filter((version) => included.includes(version.id));
      await this.versions.setPrivate(versions, changes.isPrivate!);
    }
    for (const tag of this.tags.toUnlink) {
      await firstValueFrom(this.apiPublicationsService.deleteTag(tag.idLabel!, id));
      this.tags.forget(tag);
    }
    const saved = this.apiPublicationsService.getSinglePublication(publicationMasterId, true, ...language);
    this.dialogRef.close(await firstValueFrom(saved));
  }

  /** Returns the fields common to creating and editing. Images are included even if their section is closed. */
  private content() {
    const { title, text, privatePub, urlVideo } = this.form.getRawValue();
    return {
      isPrivate: privatePub,
      title,
      text,
      video: this.hasVideo() && urlVideo.trim() ? canonicalVideoLink(urlVideo.trim()) : this.storedVideo,
      games: this.tags.idsToSend('game'),
      categories: this.tags.idsToSend('category'),
      teams: this.tags.idsToSend('team'),
      images: this.pictures()!.images(),
    };
  }

  private postOnTwitter(publication: Id): void {
    if (!environment.outside.twitterApi) return;
    const { id, name } = this.clubsService.getClubData()!;
    this.apiSocialNetworks.autoPostTwitter(name, id, publication).subscribe({ error: () => undefined });
  }
}
