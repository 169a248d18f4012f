/*
 * Edits the information form that the parent owns, with its lists of images and files. Choosing a
 * file patches the list item in place. Submitting turns the form into a ProductInformation by
 * comparing it with the product held in StoreService, and emits that to the parent. The parent
 * must therefore have put the product, or null, into StoreService before this phase is submitted.
 */
import { Component, inject, Injector, input, output } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { StoreService } from '@features/store/store.service';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { fileItem, imageItem, informationOf, newItem } from './information-form';
import type { InformationForm, ProductInformation } from './information-form';

/**
 * Comes to 5,242,880 and holds for images and files alike, because choose adds it to the options
 * of either dialog.
 */
const maxSize = 5 * 1024 * 1024;
const dialogs = {
  image: {
    fileTypes: ['jpg', 'jpeg', 'png'],
    title: 'module.shared.files_import.select_file',
    message: 'module.shared.files_import.select_image_size_message',
  },
  file: { fileTypes: ['jpg', 'jpeg', 'png', 'pdf'], title: 'module.shared.files_import.select_file_message' },
};

/** The wizard's first phase. It hands its result on through the store holder. */
@Component({
  selector: 'app-product-create-information',
  imports: [
    DayFieldComponent,
    FormActionsComponent,
    FormFields,
    IconButtonComponent,
    LazyLoadImageDirective,
    MatButton,
    MatSlideToggle,
    SelectFieldComponent,
  ],
  templateUrl: './product-create-information.component.html',
  styleUrl: './wizard.scss',
})
export class ProductCreateInformationComponent {
  private readonly storeService = inject(StoreService);
  private readonly injector = inject(Injector);

  readonly form = input.required<InformationForm>();
  readonly finished = output<ProductInformation>();

  /**
   * Gets the input signal itself, which is read later; calling it here would throw, as the input
   * is not set yet.
   */
  protected readonly sending = submission(this.form);
  protected readonly states = [
    { id: 'ACT', name: 'module.store.active' },
    { id: 'INA', name: 'module.store.inactive' },
    { id: 'PRI', name: 'module.store.private' },
  ];
  /**
   * A template sees only members of its class, so the imported factories are repeated here for it.
   */
  protected readonly imageItem = imageItem;
  protected readonly fileItem = fileItem;

  constructor() {
    redrawWith(this.form);
  }

  /** A stored item that gets another file counts as removed and added again. */
  protected async choose(item: AbstractControl, kind: keyof typeof dialogs): Promise<void> {
    const file = await openFilesImportDialog(this.injector, { ...dialogs[kind], maxSize });
    // Without a chosen file the item stays as it was. Otherwise the id becomes newItem, which is
    // how informationOf tells a replaced file from a stored one; the title is not touched.
    if (file) item.patchValue({ id: newItem, file: file.base64, fileName: file.name });
  }

  protected async submit(): Promise<void> {
    // StoreService answers null for a new product, while informationOf expects undefined when
    // there is nothing to compare with.
    const product = this.storeService.getProduct() ?? undefined;
    await this.sending.run(() => this.finished.emit(informationOf(this.form(), product)));
  }
}
