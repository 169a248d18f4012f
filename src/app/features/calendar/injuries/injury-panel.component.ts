/*
 * Shows the details of an injury below its row and lets the user change its treatments and images.
 * Requests go through `ApiInjuriesService`; changes to treatments and images are then written into
 * the table's row by `changeRow`. The row flows back in through `rowData`, from which `facts`,
 * `treatments` and `images` are derived. `images` also holds files that are still being uploaded,
 * so its content is more than a copy of the row. Uploads can outlive the panel, which is why their
 * results are handled here and not in the upload component.
 */
import { Component, computed, DestroyRef, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { errorKey, isUnanswered } from '@core/requests/api-error';
import type { Id, InjuryRecord, InjuryTreatmentRecord } from '@core/records';
import { peopleOfficeRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import { openUser } from '@features/users/shared/open-user';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import type { ConfirmDialogData } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showFailure } from '@shared/feedback/attempt';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { PictureUploadComponent } from '@shared/images/picture-upload.component';
import type { SendPicture } from '@shared/images/picture-upload.component';
import { NoPictureError } from '@shared/images/read-picture';
import { SafePipe } from '@shared/text/safe.pipe';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { InjuryImageComponent } from './injury-image.component';
import { creationErrors, maxImages, treatmentsOf, withSaved } from './injury-rules';
import { InjuryTexts } from './injury-texts.service';
import { openInjuryDialog, openTreatmentDialog } from './open-dialogs';

type InjuryImage = InjuryRecord['injuryImage'][number];

/** What a row of the injuries table unfolds into: the details, the images and the treatments. */
@Component({
  selector: 'app-injuries-table-expansion-panel',
  imports: [
    IconButtonComponent,
    InjuryImageComponent,
    LazyLoadImageDirective,
    MatButton,
    PictureUploadComponent,
    SafePipe,
    TranslatePipe,
  ],
  templateUrl: './injury-panel.component.html',
  styleUrl: './injury-panel.component.scss',
})
export class InjuriesTableExpansionPanelComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  /**
   * The table around this panel, whose data source holds the rows that `changeRow` looks up and
   * updates.
   */
  private readonly table = inject<ZaldekTableComponent<InjuryRecord>>(ZaldekTableComponent);
  private readonly translate = inject(TranslateService);
  protected readonly imagesService = inject(ImagesService);
  protected readonly texts = inject(InjuryTexts);
  protected readonly opensUsers = inject(AuthService).hasSomeRole(peopleOfficeRoles);
  protected readonly maxImages = maxImages;

  readonly rowData = input.required<InjuryRecord>();

  /**
   * The medical service is left out when its title is null; other missing values appear as "-".
   */
  protected readonly facts = computed(() => {
    const [{ injuryAs, injuryType, healthcare_title, severity, injuryBodypart, instant }, texts] = [
      this.rowData(),
      this.texts,
    ];
    return [
      { label: 'module.injuries.injuryAs', text: texts.choice(injuryAs) },
      { label: 'module.injuries.injury-type', text: texts.terms(injuryType) },
      ...(healthcare_title === null
        ? []
        : [{ label: 'module.injuries.injury-first-healthcare', text: texts.title(healthcare_title) }]),
      { label: 'module.injuries.severity', text: texts.choice(severity) },
      { label: 'module.injuries.injury-zone', text: texts.terms(injuryBodypart) },
      { label: 'module.injuries.injury-instant', text: texts.choice(instant) },
    ];
  });
  protected readonly treatments = computed(() => treatmentsOf(this.rowData()));
  /** The images in the order in which they were chosen. A file is still on its way to the platform. */
  protected readonly images = linkedSignal<InjuryImage[], (InjuryImage | File)[]>({
    source: () => imagesOf(this.rowData()),
    // Keeps the present order when the row changes. With tiles 1, file, 2 and stored images 1, 2,
    // 5, 4 the result is 1, file, 2, 4, 5. Images are compared as objects, not by id, so whoever
    // changes the row must pass on the known objects, or their tiles move to the end.
    computation: (stored, previous) => {
      const kept = previous?.value.filter((image) => isFile(image) || stored.includes(image)) ?? [];
      const added = stored.filter((image) => !kept.includes(image));
      return [...kept, ...added.sort((a, b) => Number(a.id) - Number(b.id))];
    },
  });
  private readonly refusedFiles = signal<readonly File[]>([]);
  protected readonly refusedNames = computed(() =>
    this.refusedFiles()
      .map(({ name }) => name)
      .join(', '),
  );
  protected readonly isFile = isFile;
  /** Keeps the image itself, because the upload component may be gone by then. */
  protected readonly send: SendPicture<InjuryImage> = (url, file, progress) =>
    this.api
      .addInjuryImage(this.rowData().id, { url, fileName: file.name.toLowerCase() }, progress)
      .pipe(tap({ next: (stored) => this.keepImage(file, stored), error: (error) => this.reportLoss(file, error) }));

  protected async editDialog(): Promise<void> {
    await openInjuryDialog(this.injector, this.rowData());
  }

  /**
   * Reads the injury afresh so that the question counts what is stored now; if the read fails, the
   * row as listed serves instead. With 2 treatments and no images the sum is 2 and the warning
   * appears, while a sum of 0 leaves it empty.
   */
  protected async deleteDialog(): Promise<void> {
    const { id } = this.rowData();
    const read = () => firstValueFrom(this.api.getInjuryFromId(id)).catch(() => this.rowData());
    const questionOf = (injury: InjuryRecord) => {
      const [treatments, images] = [treatmentsOf(injury).length, imagesOf(injury).length];
      const goesWith = this.translate.instant('module.injuries.injury_goes_with', { treatments, images });
      return { type: 'delete-injury', subject: injury.title, warning: treatments + images ? goesWith : '' } as const;
    };
    if (await confirmUntilKnown(this.injector, read, questionOf))
      await attemptWithDialog(this.injector, this.api.deleteInjury(id));
  }

  /**
   * Without an argument the dialog gets no treatment to edit. A dialog closed without a result
   * leaves the row alone; otherwise `withSaved` replaces the treatment with the same id or appends
   * the new one.
   */
  protected async editTreatment(treatment?: InjuryTreatmentRecord): Promise<void> {
    const saved = await openTreatmentDialog(this.injector, { injuryId: this.rowData().id, treatment });
    if (saved) this.changeRow((injury) => ({ injuryTreatment: withSaved(treatmentsOf(injury), saved.data) }));
  }

  /**
   * The row loses the treatment only after both the confirmation and the request have succeeded.
   */
  protected async deleteTreatment({ id, title }: InjuryTreatmentRecord): Promise<void> {
    if (await this.confirmed({ type: 'delete-treatment', subject: title }, this.api.deleteTreatment(id))) {
      this.changeRow((injury) => ({
        injuryTreatment: treatmentsOf(injury).filter((treatment) => treatment.id !== id),
      }));
    }
  }

  /** Names the files that are not sent. */
  protected addImages(picker: HTMLInputElement): void {
    // Copied into an array first, because `files` is a live list that the reset below empties.
    const files = [...(picker.files ?? [])];
    // Resets the input so that the same file can be selected again.
    picker.value = '';
    // Files still on their way count towards the limit. With 28 tiles and a limit of 30, the first
    // two of five chosen pictures are accepted and three are refused.
    const accepted = files.filter(({ type }) => type.startsWith('image/')).slice(0, maxImages - this.images().length);
    // Replaces the names from the previous choice, whereas `onStopped` adds to them.
    this.refusedFiles.set(files.filter((file) => !accepted.includes(file)));
    this.images.update((images) => [...images, ...accepted]);
  }

  /**
   * The tile changes first, so the stored image takes the place of its file. If the row reached
   * `images` while the file was still there, the stored image would be added beside it and then
   * appear twice.
   */
  private keepImage(file: File, stored: InjuryImage): void {
    this.images.update((images) => images.map((image) => (image === file ? stored : image)));
    this.changeRow((injury) => ({ injuryImage: withSaved(imagesOf(injury), stored) }));
  }

  /**
   * A file that is no readable picture moves from the tiles to the refused names. When the outcome
   * is unknown, the injury is read again to find images that did arrive. Other errors change
   * nothing here.
   */
  protected async onStopped(file: File, error: unknown): Promise<void> {
    if (error instanceof NoPictureError) {
      this.removeFile(file);
      this.refusedFiles.update((files) => [...files, file]);
    } else if (error === null || isUnanswered(error)) {
      // Whoever thinks of sending the image again must see whether it has arrived all the same.
      const arrived = await firstValueFrom(this.api.getInjuryFromId(this.rowData().id)).then(imagesOf, () => []);
      // Only images with unknown ids are added, and the known objects stay, as `images` compares
      // by object. With 4 and 5 known and 4, 5, 6 read, just 6 is appended. A failed read yields
      // an empty list and so adds nothing.
      this.changeRow((injury) => {
        const known = imagesOf(injury);
        return { injuryImage: [...known, ...arrived.filter(({ id }) => !known.some((image) => image.id === id))] };
      });
    }
  }

  /** The tile that offers another try is gone with the panel. */
  private reportLoss(file: File, error: unknown): void {
    // While the panel exists its upload tile deals with the failure, so reporting it here too
    // would show it twice.
    if (!this.destroyRef.destroyed) return;
    showFailure(this.injector, errorKey(error, creationErrors(this.injector)));
    // Not awaited, since `tap` ignores what its callback returns. `rowData` keeps its last value
    // after the panel is destroyed, so the row can still be found.
    void this.onStopped(file, error);
  }

  protected async deleteImage(image: InjuryImage): Promise<void> {
    const request = this.api.deleteInjuryImage(image.id);
    if (await this.confirmed({ type: 'delete-injury-image' }, request)) {
      this.changeRow((injury) => ({ injuryImage: imagesOf(injury).filter(({ id }) => id !== image.id) }));
    }
  }

  /**
   * Compares the file objects, so two files with the same name remain separate tiles.
   */
  protected removeFile(file: File): void {
    this.images.update((images) => images.filter((image) => image !== file));
  }

  protected navigateToUser(userId: Id): Promise<void> {
    return openUser(this.injector, userId);
  }

  /**
   * The request is passed on only after a yes. Callers build it before the question is asked, so
   * it must be an observable that does nothing until it is subscribed to.
   */
  private async confirmed(question: ConfirmDialogData, request: Observable<unknown>): Promise<boolean> {
    return (await openConfirmDialog(this.injector, question)) && attemptWithDialog(this.injector, request);
  }

  /**
   * Changes the row as it is now: this panel may have been folded while a response was on its way, and another one may have
   * been opened for the row.
   */
  private changeRow(change: (injury: InjuryRecord) => Partial<InjuryRecord>): void {
    const rows = this.table.tableDataSource;
    const injury = rows.data.find(({ id }) => id === this.rowData().id);
    // The change is worked out from the row just found, so two uploads that finish one after the
    // other both keep their image. If the row has left the table, the change is dropped.
    if (injury) rows.update(injury, change(injury));
  }
}

/**
 * Treats a missing list as empty, so callers can count, filter and spread it directly.
 */
const imagesOf = ({ injuryImage }: InjuryRecord): InjuryImage[] => injuryImage ?? [];

function isFile(image: InjuryImage | File): image is File {
  return image instanceof File;
}
