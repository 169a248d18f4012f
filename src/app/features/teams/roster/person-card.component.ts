/*
 * Draws one roster row as a card: a photo with figures beside it, and a caption below. The parent
 * passes a finished row and its kind, and the kind decides whether the height and the number
 * appear. Height is tested for truth, so 0 shows "-", while an age, number or season count of 0 is
 * shown as 0.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import type { PersonRow } from './public-rows';

/** A player or staff member of a featured team. */
@Component({
  selector: 'app-person-card',
  imports: [LazyLoadImageDirective, TranslatePipe],
  template: `
    @let person = row();
    <div class="photo">
      <img appLazyLoadImage alt="" [type]="kind()" [src]="photo()" />
      <dl>
        @if (kind() === 'player') {
          <dt>{{ 'global.common.height' | translate }}</dt>
          <dd>{{ person.height ? person.height + ' cm' : '-' }}</dd>
        }
        <dt>{{ 'global.table.headers.age' | translate }}</dt>
        <dd>{{ person.age ?? '-' }}</dd>
        <dt>{{ 'global.placeholder.seasons' | translate }}</dt>
        <dd>{{ person.seasons ?? '-' }}</dd>
      </dl>
    </div>
    <div class="caption">
      @if (kind() === 'player') {
        <span class="number">{{ person.number ?? '-' }}</span>
      }
      <p>
        <strong>{{ person.fullname }}</strong>
        <small>{{ person.position }}</small>
      </p>
    </div>
  `,
  styleUrl: './person-card.component.scss',
  // Without a mouse, the focus shows what the pointer would.
  host: { role: 'listitem', tabindex: '0' },
})
export class PersonCardComponent {
  private readonly imagesService = inject(ImagesService);

  readonly kind = input.required<'player' | 'coach'>();
  readonly row = input.required<PersonRow>();

  protected readonly photo = computed(() => {
    const { id = '', imageId, clubId, teamId = '' } = this.row().image;
    // Without an imageId no URL is built and the image gets the empty value itself. The row
    // builders set imageId to null for a member without a first name, so this also keeps a private
    // member's photo off the card.
    return imageId && this.imagesService.getUserPlayerLogoMedium(clubId, teamId, id, imageId);
  });
}
