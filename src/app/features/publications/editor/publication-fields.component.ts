/*
 * Renders the shared fields of a publication around a PublicationForm that the surrounding editor
 * owns and passes in. The component keeps no values of its own, just which tag chooser is open.
 * Edits to pictures and tags are signalled to the form by marking one of its controls as dirty.
 */
import { Component, inject, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { AuthService } from '@core/services/auth.service';
import type { ClubLanguage } from '@core/services/clubs.service';
import { FormFields } from '@shared/forms/form-fields';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { isNewsStaff } from '../rights';
import type { PublicationForm } from './publication-form';
import { PublicationPicturesComponent } from './publication-pictures.component';
import { tagIcons } from './publication-tags';
import type { TagKind } from './publication-tags';
import { TagChooserComponent } from './tag-chooser.component';

const tagButtons = [
  ['team', 'global.common.team'],
  ['category', 'global.common.category'],
  ['game', 'global.common.game'],
] as const;

/** The title, text, pictures, video and tags of a publication. */
@Component({
  selector: 'app-publication-fields',
  imports: [FormFields, MatButton, PublicationPicturesComponent, RichTextComponent, TagChooserComponent],
  templateUrl: './publication-fields.component.html',
  styleUrl: './publication-fields.component.scss',
})
export class PublicationFieldsComponent {
  readonly of = input.required<PublicationForm>();
  /** The language in which the categories are offered. */
  readonly language = input<ClubLanguage>();

  protected readonly icons = tagIcons;
  private readonly isStaff = isNewsStaff(inject(AuthService));
  /**
   * People who are not news staff get no category button. The rights are read once, on creation.
   */
  protected readonly tagButtons = tagButtons.filter(([kind]) => kind !== 'category' || this.isStaff);
  protected readonly choosing = signal<TagKind | null>(null);

  /**
   * One chooser is open at a time: with team open, game switches to game, and game again closes it
   * with null.
   */
  protected chooseTags(kind: TagKind): void {
    this.choosing.update((open) => (open === kind ? null : kind));
  }

  /** Pictures and tags are no controls of the form. */
  protected markAsChanged(): void {
    // The text control stands in for them. Marking urlVideo instead would make errorKeys() blame
    // the video for a refused save.
    this.of().controls.text.markAsDirty();
  }
}
