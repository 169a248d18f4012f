/*
 * Shows a person as a name or a round picture and wraps either in a link to the profile.
 * Everything shown derives from `known`, which is undefined for private people, so name, picture
 * and link all fall back together. With a picture size the link leaves the tab order and is hidden
 * from screen readers.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { isPrivatePerson, shownNameOf } from '@core/people';
import type { UserRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/**
 * Only the `id` is required, because a private person may come without any name.
 */
type ShownPerson = Pick<UserRecord, 'id'> & Partial<Pick<UserRecord, 'username' | 'firstName' | 'lastName'>>;

/**
 * A person's name or picture, which leads to their profile. Use it wherever visitors may see people: the platform withholds
 * the names of private people but sends their ids, from which no picture may be shown.
 */
@Component({
  selector: 'app-person',
  imports: [AppLinkDirective, LazyLoadImageDirective, NgTemplateOutlet],
  template: `
    <ng-template #content>
      @if (pictureSize(); as size) {
        <img appLazyLoadImage type="user" alt="" [width]="size" [height]="size" [src]="picture()" />
      } @else {
        <bdi>{{ name() }}</bdi>
      }
    </ng-template>
    @if (link(); as link) {
      <!-- The name beside a picture has the same link. -->
      <a [appLink]="link" [attr.tabindex]="pictureSize() ? -1 : null" [attr.aria-hidden]="pictureSize() ? true : null">
        <ng-container [ngTemplateOutlet]="content" />
      </a>
    } @else {
      <ng-container [ngTemplateOutlet]="content" />
    }
  `,
  styles: `
    :host a {
      /* Makes the target 24 pixels high without making the line higher. */
      padding-block: 3px;
      color: inherit;
      text-decoration: none;
    }

    img {
      display: block;
      border-radius: 50%;
      object-fit: cover;
    }
  `,
  host: { '[attr.title]': 'isLinked() ? null : name()' },
})
export class PersonComponent {
  private readonly imagesService = inject(ImagesService);
  /**
   * A signal that follows the language, hence the call in `name`.
   */
  private readonly privateName = translate('module.user.private_name');

  readonly person = input.required<ShownPerson | null | undefined>();
  /** Shows the picture in this size instead of the name. */
  readonly pictureSize = input<number>();
  /**
   * If false, the host carries the name as its title, which tells who is on a picture.
   */
  readonly isLinked = input(true);

  /** Undefined for a private person. */
  private readonly known = computed(() => {
    // Nobody and a private person both end as undefined here. `name` has to look at `person` again
    // to tell them apart.
    const person = this.person();
    return person && !isPrivatePerson(person) ? person : undefined;
  });
  /**
   * Gives the shown name of a known person, the translated substitute for a private one, and an
   * empty string while there is nobody.
   */
  protected readonly name = computed(() => {
    const known = this.known();
    if (known) return shownNameOf(known);
    return this.person() ? String(this.privateName()) : '';
  });
  /**
   * The address of the picture is built from the `id`, so it is asked for only once the person is
   * known not to be private.
   */
  protected readonly picture = computed(() => {
    const known = this.known();
    return known ? this.imagesService.getUserLogoThumbnailUrl(known.id) : null;
  });
  /**
   * Null makes the template show the content without a link.
   */
  protected readonly link = computed(() => {
    const username = this.known()?.username;
    return this.isLinked() && username ? ['/user', username] : null;
  });
}
