/*
 * Loads the options that the held registrations allow, shows them in groups and lets the visitor
 * go on once each group's count is within its bounds. The basket owns the choice, and this page
 * matches its groups to the basket's by position, so loaded groups must be offered to the basket
 * before a choice can be stored. A request to go on comes from this page or through the basket's
 * checks; it turns on the marking of failures, then either moves on or leads to the first failing
 * group.
 */
import {
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { InscriptionRecord } from '@core/records';
import { PageTitle } from '@layout/page-title.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { firstField } from '@shared/forms/focus-invalid';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { setRegistrationsMeta } from '../public/registrations-meta';
import { scrollToElement } from '../sign-up/scrolling';
import { boundKey, canAdd, meetsBounds, offeredGroups, optionIdsOf } from './basket-rules';
import type { TitledInscription } from './basket-rules';
import { FixedSummaryComponent } from './fixed-summary.component';
import { OptionRowComponent } from './option-row.component';
import { RegistrationBasket } from './registration-basket.service';
import { RegistrationPublicWidgetComponent } from './registration-public-widget.component';

/** Offers the optional groups of the registrations in the basket, and checks their bounds before going on. */
@Component({
  selector: 'app-registration-public-select-options',
  imports: [
    AlertsComponent,
    FixedSummaryComponent,
    LoadStateComponent,
    MatButton,
    OptionRowComponent,
    RegistrationPublicWidgetComponent,
    TranslatePipe,
  ],
  templateUrl: './select-options.component.html',
  styleUrl: './select-options.component.scss',
})
export default class RegistrationPublicSelectOptionsComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly basket = inject(RegistrationBasket);

  /** Leads on to the office's in-situ sign-up instead of the public one. */
  readonly inSitu = input(false, { transform: booleanAttribute });
  /** What is signed up for at the counter. */
  readonly chosen = output<TitledInscription[]>();

  protected readonly offered = rxResource({
    // While this is undefined nothing is loaded, so the options wait until the basket has been
    // refilled after a reload. A change in the held registrations loads them anew.
    params: () =>
      this.basket.restoring.isLoading() || this.basket.restoring.error() ? undefined : this.basket.inscriptions(),
    stream: ({ params: held }) => {
      const ids = optionIdsOf(held);
      // Without ids no request is made, but the empty list still gives the resource a value, which
      // continue() needs.
      const options = ids.length ? this.apiInscriptionsService.getInscriptionNewByIds(ids) : of([]);
      return options.pipe(map((found) => offeredGroups(held, found)));
    },
  });
  /**
   * Keeps groups with a minimum from being marked before the visitor first tries to go on. It
   * isn't reset, so afterwards the marks follow each change.
   */
  private readonly isChecked = signal(false);

  protected readonly groups = computed(() =>
    (this.offered.hasValue() ? this.offered.value() : []).map((group, groupId) => {
      // The basket has no entry here until the effect below has offered the groups.
      const chosen = this.basket.groups()[groupId]?.inscriptions ?? [];
      const options = group.inscriptions.map((option) => {
        const isChosen = chosen.some(({ id }) => id === option.id);
        // A chosen option is never blocked, so it can be removed from a full group. With a max of
        // 2 and two chosen, the others stay blocked until one is removed.
        return { option, isChosen, isBlocked: !isChosen && !canAdd(option, group, chosen.length) };
      });
      return {
        ...group,
        options,
        condition: boundKey(group),
        fails: this.isChecked() && !meetsBounds(group, chosen.length),
      };
    }),
  );
  /**
   * Registrations and options count alike: two registrations with three options give 5.
   */
  protected readonly count = computed(
    () => this.basket.inscriptions().length + this.basket.groups().flatMap(({ inscriptions }) => inscriptions).length,
  );

  constructor() {
    usePage(() => (this.inSitu() ? null : { title: 'global.title.inscription' }));
    inject(PageTitle).addPart(() => (this.inSitu() ? null : 'global.title.inscription_options'));
    setRegistrationsMeta();
    // The subject belongs to the basket, which can outlive this page, so the subscription must end
    // with the page.
    this.basket.checks.pipe(takeUntilDestroyed()).subscribe(() => void this.continue());
    effect(() => {
      const groups = this.offered.hasValue() && this.basket.step() === 2 ? this.offered.value() : null;
      // offer() reads the basket's choice and then replaces it. If that read were tracked, the
      // effect would trigger itself again and again.
      if (groups) untracked(() => this.basket.offer(groups));
    });
  }

  protected toggle(groupId: number, option: InscriptionRecord, isChosen: boolean): void {
    if (isChosen) this.basket.removeOption(groupId, option);
    else this.basket.addOption(groupId, option);
  }

  protected async continue(): Promise<void> {
    // Bounds can't be judged without the groups, so a press does nothing while they load or after
    // they failed to.
    if (!this.offered.hasValue()) return;
    // Must come before groups() is read, because until then no group counts as failing.
    this.isChecked.set(true);
    const failing = this.groups().findIndex(({ fails }) => fails);
    if (failing < 0) {
      const covered = await this.basket.goOn(this.inSitu());
      // There is a list only at the counter, after the navigation succeeded; otherwise goOn()
      // gives null.
      if (covered) this.chosen.emit(covered);
      return;
    }
    const group = this.host.querySelector(`#group_${failing}`)!;
    // Screen readers then tell the group's name, which says how many options to choose.
    firstField(group)?.focus({ preventScroll: true });
    // The focus call above was told not to scroll, so this alone decides where the page comes to
    // rest.
    scrollToElement(group);
  }
}
