/*
 * Draws a numbered list of the people being signed up, each with picture and name, from the two
 * inputs alone. It changes nothing itself: progress shows when the parent raises current.
 */
import { Component, inject, input } from '@angular/core';
import { fullNameOf } from '@core/people';
import type { Applicant } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { hasAccount } from './tutors';

/** Shows whose form is open, and who has been signed up already. */
@Component({
  selector: 'app-people-stepper',
  imports: [LazyLoadImageDirective],
  template: `
    <ol class="plain">
      @for (person of people(); track person) {
        <li [class.done]="$index < current()" [attr.aria-current]="$index === current() ? 'step' : null">
          <img appLazyLoadImage type="user" alt="" width="56" height="56" [src]="getSupervisedImage(person)" />
          <span class="badge">
            @if ($index < current()) {
              <i class="fas fa-check" role="img" aria-label="✓"></i>
            } @else {
              {{ $index + 1 }}
            }
          </span>
          <span>{{ getSupervisedName(person.userData ?? {}) }}</span>
        </li>
      }
    </ol>
  `,
  styleUrl: './people-stepper.component.scss',
})
export class PeopleStepperComponent {
  private readonly imagesService = inject(ImagesService);

  readonly people = input.required<readonly Applicant[]>();
  /**
   * Counted from 0. With 1 and three people, the first has a tick, the second is the current step
   * with badge 2, and the third shows 3. A value equal to the number of people ticks them all.
   */
  readonly current = input.required<number>();

  protected readonly getSupervisedName = fullNameOf;

  protected getSupervisedImage(person: Applicant): string | null {
    // Only a person with an account has an id to build the address from; the others give null.
    return hasAccount(person) ? this.imagesService.getUserLogoThumbnailUrl(person.id!) : null;
  }
}
