/*
 * Builds the form for a product's texts, images, files, state and selling period, and later turns
 * it into the changes to send. `informationForm` fills it from a stored product, and
 * `informationOf` needs that same product to tell new, retitled and removed items apart by their
 * ids. Items chosen in the wizard carry `newItem`, so the form has to keep the ids of stored ones.
 */
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import dayjs from 'dayjs/esm';
import type { Day, Id, Instant, ShopProductRecord } from '@core/records';
import { requiredText, setEnabledSilently } from '@shared/forms/controls';

export type StoredProduct = Partial<ShopProductRecord> & {
  images?: { id: Id; file: string; fileName: string }[];
  additionalFiles?: { id: Id; title: string; fileId: string; fileName: string }[];
};

/** The result of the first phase. Stored images and files appear only as changes. */
export interface ProductInformation {
  title: string;
  description: string;
  productImg: { file: string; fileName: string }[];
  productImgRemoved: Id[];
  state: string;
  productAdditional: { title: string; file: string; fileName: string }[];
  productAdditionalEdited: { id: Id; title: string }[];
  productAdditionalRemoved: Id[];
  /**
   * Both dates are present or both are missing, by the `sellingPeriod` switch.
   */
  initialDate?: Instant;
  finalDate?: Instant;
}

/** The id of an image or a file that was chosen in the wizard. */
export const newItem = '-1';

const field = <T>(value: T, validator?: ValidatorFn) =>
  new FormControl(value, { nonNullable: true, validators: validator });
const text = (value?: string) => requiredText(value);
/**
 * Reduces the instant to a day in the browser's time zone. `informationOf` turns it back into
 * local midnight, so the time of day is lost; at UTC+1 that is 23:00 UTC of the day before.
 */
const dayField = (date?: Instant) =>
  field<Day | null>(date ? dayjs(date).format('YYYY-MM-DD') : null, Validators.required);
const fileFields = (id: Id, file: string, fileName: string) => ({
  id: field(id),
  file: field(file, Validators.required),
  fileName: field(fileName),
});

export const imageItem = (id = newItem, file = '', fileName = '') => new FormGroup(fileFields(id, file, fileName));

export const fileItem = (id = newItem, file = '', fileName = '', title = '') =>
  new FormGroup({ ...fileFields(id, file, fileName), title: text(title) });

export type InformationForm = ReturnType<typeof informationForm>;

/** Pass a product to edit it; a new one starts with one empty image. */
export function informationForm(product?: StoredProduct) {
  // The stored `fileId` fills the required `file` control, so an untouched file is valid without a
  // new choice.
  const files = (product?.additionalFiles ?? []).map(({ id, fileId, fileName, title }) =>
    fileItem(id, fileId, fileName, title),
  );
  // An edited product without images starts with none, whereas the empty image of a new one is
  // invalid until a file is chosen.
  const images = product
    ? (product.images ?? []).map(({ id, file, fileName }) => imageItem(id, file, fileName))
    : [imageItem()];
  const form = new FormGroup({
    title: text(product?.title),
    images: new FormArray(images),
    description: text(product?.description),
    additionalFiles: field(files.length > 0),
    files: new FormArray(files.length ? files : [fileItem()]),
    state: field<string>(product?.state ?? '', Validators.required),
    sellingPeriod: field(!!product?.initialDate),
    initialDate: dayField(product?.initialDate),
    finalDate: dayField(product?.finalDate),
  });
  // Disabled controls do not count for validity, so the empty file row and the empty dates block
  // nothing while their switch is off.
  const applyEnabling = ({ controls } = form) => {
    setEnabledSilently(controls.additionalFiles.value, controls.files);
    setEnabledSilently(controls.sellingPeriod.value, controls.initialDate, controls.finalDate);
  };
  applyEnabling();
  // The arrow function drops the emitted value, which would otherwise take the place of the
  // parameter `form`.
  form.valueChanges.subscribe(() => applyEnabling());
  return form;
}

export function informationOf(form: InformationForm, product: StoredProduct = {}): ProductInformation {
  // `getRawValue` also includes disabled controls, which `value` would leave out, so the switches
  // decide below what is used.
  const { title, description, state, images, sellingPeriod, initialDate, finalDate, ...rest } = form.getRawValue();
  // With the switch off no file counts as kept: stored files 4 and 7 are then both reported as
  // removed.
  const files = rest.additionalFiles ? rest.files : [];
  const isNew = ({ id }: { id: Id }) => id === newItem;
  // Stored ids 1, 2 and 3 with 1, 3 and a new item kept give [2].
  const removed = (stored: { id: Id }[] = [], kept: { id: Id }[]) =>
    stored.map(({ id }) => id).filter((id) => !kept.some((item) => item.id === id));
  // A new item matches no stored id and so is never reported as retitled.
  const isRetitled = (file: { id: Id; title: string }) =>
    product.additionalFiles?.some(({ id, title }) => id === file.id && title !== file.title);
  // Spreading `false` adds nothing, so without a selling period the result has no date keys at
  // all.
  return {
    title,
    description,
    productImg: images.filter(isNew).map(({ file, fileName }) => ({ file, fileName })),
    productImgRemoved: removed(product.images, images),
    state,
    productAdditional: files.filter(isNew).map(({ title, file, fileName }) => ({ title, file, fileName })),
    productAdditionalEdited: files.filter(isRetitled).map(({ id, title }) => ({ id, title })),
    productAdditionalRemoved: removed(product.additionalFiles, files),
    ...(sellingPeriod && { initialDate: dayjs(initialDate).toISOString(), finalDate: dayjs(finalDate).toISOString() }),
  };
}
