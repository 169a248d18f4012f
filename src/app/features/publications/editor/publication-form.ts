import { computed, signal } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import type { Id } from '@core/records';
import { enableWhile, requiredText } from '@shared/forms/controls';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import type { Editable } from '@shared/forms/record-editor';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { watchAddress } from '../publication';
import type { PublicationRecord } from '../publication';
import { canonicalVideoLink } from './publication-draft';
import type { PublicationBody } from './publication-draft';
import { PublicationTags, tagsOf } from './publication-tags';

const longestTitle = 140;

export const field = <T>(start: T) => new FormControl(start, { nonNullable: true });

/**
 * What new and stored publications have in common, for `<app-publication-fields>`. An editor adds the controls to its own
 * form. Call it in a field initializer.
 */
export class PublicationForm implements Editable<PublicationBody> {
  readonly controls = {
    title: requiredText('', Validators.maxLength(longestTitle)),
    text: field(''),
    urlVideo: new FormControl('', { nonNullable: true, validators: FormValidators.webAddress }),
    isPrivate: field(false),
  };
  readonly tags = new PublicationTags();
  /** In the order in which they were selected. A file is still on its way to the platform. */
  readonly pictures = signal<readonly (Id | File)[]>([]);
  readonly photosLeft = computed(() => this.pictures().filter((picture) => typeof picture !== 'string').length);
  /** The address of the video that the publication has, which stays unless another one is entered. */
  readonly storedVideo = signal('');

  /** Which sections are open. */
  readonly hasImages = signal(false);
  readonly hasVideo = signal(false);

  constructor() {
    // A link whose section is closed is not sent.
    enableWhile(this.controls.urlVideo, this.hasVideo);
    // A photo on its way is no value yet.
    askBeforeLosing(() => this.photosLeft() > 0);
  }

  /** Shows what a stored publication has besides the values of its fields. */
  start({ card }: PublicationRecord): void {
    const video = card.video ? watchAddress(card.video) : '';
    this.storedVideo.set(video);
    this.controls.urlVideo.setValue(video);
    this.pictures.set(card.images);
    this.tags.start(tagsOf(card));
    this.hasImages.set(card.images.length > 0);
    this.hasVideo.set(!!video);
  }

  /** Images are included even if their section is closed. */
  getRawValue(): PublicationBody {
    const { title, text, urlVideo, isPrivate } = this.controls;
    const storedVideo = this.storedVideo();
    const link = this.hasVideo() ? urlVideo.value.trim() : '';
    const video = link && link !== storedVideo ? canonicalVideoLink(link) : storedVideo;
    return {
      ...{ isPrivate: isPrivate.value, title: title.value, text: text.value },
      games: this.tags.idsOf('game'),
      categories: this.tags.idsOf('category'),
      teams: this.tags.idsOf('team'),
      images: this.pictures().filter((picture) => typeof picture === 'string'),
      ...(video && { video }),
    };
  }

  patchValue({ title, text, isPrivate }: Partial<PublicationBody>): void {
    if (title !== undefined) this.controls.title.setValue(title);
    if (text !== undefined) this.controls.text.setValue(text);
    if (isPrivate !== undefined) this.controls.isPrivate.setValue(isPrivate);
  }

  /** Why the platform may refuse what was entered. */
  errorKeys() {
    const hasNewVideo = this.hasVideo() && this.controls.urlVideo.dirty;
    return {
      400: hasNewVideo ? 'module.publications.video_refused' : 'global.state.action_failed',
      409: 'module.publications.already_translated',
    };
  }
}
