import { Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { Id, InjuryRecord, InjuryTreatmentRecord } from '@core/records';
import { peopleOfficeRoles } from '@core/rights';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import type { UploadProgress } from '@core/upload-progress.interceptor';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import type { ConfirmDialogData } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { readPicture } from '@shared/images/read-picture';
import { SafePipe } from '@shared/text/safe.pipe';
import { openUser } from '../open-user';
import { InjuryImageComponent } from './injury-image.component';
import { maxImages, withSaved } from './injury-rules';
import { InjuryTexts } from './injury-texts.service';
import { openInjuryDialog, openTreatmentDialog } from './open-dialogs';

/** What a row of the injuries table unfolds into: the details, the images and the treatments. */
@Component({
  selector: 'app-injuries-table-expansion-panel',
  imports: [InjuryImageComponent, LazyLoadImageDirective, MatButton, MatIconButton, SafePipe, TranslatePipe],
  templateUrl: './injury-panel.component.html',
  styleUrl: './injury-panel.component.scss',
})
export class InjuriesTableExpansionPanelComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);
  protected readonly imagesService = inject(ImagesService);
  protected readonly texts = inject(InjuryTexts);
  protected readonly opensUsers = inject(AuthService).hasSomeRole(peopleOfficeRoles);
  protected readonly maxImages = maxImages;

  readonly rowData = input.required<InjuryRecord>();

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
  protected readonly treatments = linkedSignal(() => {
    const { injuryTreatment, injuryTreatmentOne } = this.rowData();
    return injuryTreatment ?? (injuryTreatmentOne ? [injuryTreatmentOne] : []);
  });
  protected readonly images = linkedSignal(() =>
    [...(this.rowData().injuryImage ?? [])].sort((a, b) => Number(a.id) - Number(b.id)),
  );
  /** The part sent of each image that is being uploaded. */
  private readonly sentParts = signal<readonly number[]>([]);
  protected readonly isUploading = signal(false);
  protected readonly sentPart = computed(
    () => this.sentParts().reduce((sum, part) => sum + part, 0) / (this.sentParts().length || 1),
  );
  protected readonly failedFiles = signal('');

  protected async editDialog(): Promise<void> {
    const saved = await openInjuryDialog(this.injector, this.rowData());
    if (saved) this.appService.broadcast('changeInjury', saved.data);
  }

  protected async deleteDialog(): Promise<void> {
    const { id, title } = this.rowData();
    if (await this.confirmed({ type: 'delete-injury', subject: title }, this.api.deleteInjury(id))) {
      this.appService.broadcast('changeInjury', null);
    }
  }

  protected async editTreatment(treatment?: InjuryTreatmentRecord): Promise<void> {
    const saved = await openTreatmentDialog(this.injector, { injuryId: this.rowData().id, treatment });
    if (saved) this.keep(withSaved(this.treatments(), saved.data), this.images());
  }

  protected async deleteTreatment({ id, title }: InjuryTreatmentRecord): Promise<void> {
    if (await this.confirmed({ type: 'delete-treatment', subject: title }, this.api.deleteTreatment(id))) {
      this.keep(
        this.treatments().filter((treatment) => treatment.id !== id),
        this.images(),
      );
    }
  }

  /** Keeps the uploads that succeed and names the others, so that nobody sends a file twice. */
  protected async addImage(chooser: HTMLInputElement): Promise<void> {
    const files = Array.from(chooser.files ?? []);
    if (!files.length) return;
    this.isUploading.set(true);
    const batch = files.filter(({ type }) => type.startsWith('image/')).slice(0, maxImages - this.images().length);
    this.sentParts.set(batch.map(() => 0));
    const noteProgress = (index: number) => (part: number) => this.sentParts.update((parts) => parts.with(index, part));
    const results = await Promise.all(batch.map((file, i) => this.upload(file, noteProgress(i)).catch(() => null)));
    this.keep(this.treatments(), [...this.images(), ...results.filter((image) => !!image)]);
    const failed = files.filter((file) => !results[batch.indexOf(file)]);
    this.failedFiles.set(failed.map(({ name }) => name).join(', '));
    this.isUploading.set(false);
  }

  protected async deleteImage(id: Id): Promise<void> {
    if (await this.confirmed({ type: 'delete-injury-image' }, this.api.deleteInjuryImage(id))) {
      this.keep(
        this.treatments(),
        this.images().filter((image) => image.id !== id),
      );
    }
  }

  protected navigateToUser(userId: Id): Promise<void> {
    return openUser(this.injector, userId);
  }

  private async upload(file: File, progress: UploadProgress) {
    const picture = { url: await readPicture(file), fileName: file.name.toLowerCase() };
    return firstValueFrom(this.api.addInjuryImage(this.rowData().id, picture, progress));
  }

  private async confirmed(question: ConfirmDialogData, request: Observable<unknown>): Promise<boolean> {
    return (await openConfirmDialog(this.injector, question)) && attemptWithDialog(this.injector, request);
  }

  /** Also writes to the row, from which the panel is built again after it was folded. */
  private keep(injuryTreatment: InjuryTreatmentRecord[], injuryImage: InjuryRecord['injuryImage']): void {
    Object.assign(this.rowData(), { injuryTreatment, injuryImage });
    this.treatments.set(injuryTreatment);
    this.images.set(injuryImage);
  }
}
