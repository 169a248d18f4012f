import { computed, inject, Injectable, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Subject, tap } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionRecord } from '@core/records';
import { RunningSignUp } from '../sign-up/running-sign-up.service';
import { sameIds, signUpPages, signUpState } from '../sign-up/sign-up-address';
import type { SignUpAddressState } from '../sign-up/sign-up-address';
import { coveredBy, inOrderOf, optionIdsOf } from './basket-rules';
import type { BasketGroup, OfferedGroup, TitledInscription } from './basket-rules';

type Offer = Pick<OfferedGroup, 'key' | 'title' | 'inscriptions'>;

const without = <T extends { id: Id }>(list: readonly T[], id: Id) => list.filter((entry) => entry.id !== id);
const withOne = <T extends { id: Id }>(list: readonly T[], added: T) =>
  list.some(({ id }) => id === added.id) ? list : [...list, added];

/**
 * The registrations that a visitor has chosen. Add it to the `providers` of the screen that hosts those pages: it lives as long as that screen.
 */
@Injectable()
export class RegistrationBasket {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly running = inject(RunningSignUp);
  private readonly state = signUpState();

  private readonly held = signal<readonly InscriptionRecord[]>([]);
  private readonly chosen = signal(this.running.record().options);

  readonly inscriptions = this.held.asReadonly();
  /** 1 while choosing registrations, 2 while choosing options, 3 or undefined afterwards. */
  readonly step = computed(() => (this.state() ? this.state()!.step : 1));
  readonly groups = computed(() => (this.step() === 1 ? [] : this.chosen()));

  /** Asks the options page to check its groups and, if they hold, to go on. */
  readonly checks = new Subject<void>();

  /**
   * Refills the basket after a reload, and when the URL names other registrations than it holds. Whoever comes back to the
   * list may have learnt that the club has deleted one, which then leaves the basket.
   */
  readonly restoring = rxResource({
    params: () => {
      const selected = this.state()?.selected;
      const [held, remembered] = untracked(() => [this.heldIds(), this.running.record().basket]);
      if (!selected) return remembered.length ? remembered : undefined;
      return sameIds(selected, held) ? undefined : selected;
    },
    stream: ({ params: ids }) => {
      const held = this.heldIds();
      return this.apiInscriptionsService
        .getInscriptionNewByIds([...ids])
        .pipe(tap((found) => this.refill(inOrderOf(ids, found), held)));
    },
  });

  add(registration: InscriptionRecord): void {
    this.hold(withOne(this.held(), registration));
  }

  remove(id: Id): void {
    this.hold(without(this.held(), id));
  }

  /** The options page names its groups. Elsewhere, a group is told by its position in this list. */
  offer(groups: readonly Offer[]): void {
    this.choose(groups.map((group) => this.withFormerChoice(group)));
  }

  addOption(groupId: number, option: TitledInscription): void {
    this.changeGroup(groupId, (list) => withOne(list, option));
  }

  removeOption(groupId: number, { id }: TitledInscription): void {
    this.changeGroup(groupId, (list) => without(list, id));
  }

  has(id: Id): boolean {
    return this.heldIds().includes(id);
  }

  /** Leads to the next page. At the counter it returns what is signed up for, once the page has changed. */
  async goOn(atCounter = false): Promise<TitledInscription[] | null> {
    const step = this.step();
    if (!this.held().length || (step !== 1 && step !== 2)) return null;
    const covered = coveredBy(
      this.held(),
      this.groups().flatMap(({ inscriptions }) => inscriptions),
    );
    const state = { ids: covered.map(({ id }) => id), selected: this.heldIds(), step: 3 };
    const hasOptions = step === 1 && !!optionIdsOf(this.held()).length;
    if (atCounter && !hasOptions) {
      const isOpen = await this.open(signUpPages.inSitu, { ...state, inscriptions: state.ids }, true);
      return isOpen ? covered : null;
    }
    await this.open(hasOptions ? signUpPages.options : signUpPages.first, { ...state, step: hasOptions ? 2 : 3 });
    return null;
  }

  empty(): void {
    this.held.set([]);
    this.chosen.set([]);
  }

  /** On the list, the visitor may have added and removed others while these were loading. */
  private refill(found: readonly InscriptionRecord[], heldBefore: readonly Id[]): void {
    const kept = found.filter(({ id }) => this.has(id) || !heldBefore.includes(id));
    const added = this.held().filter(({ id }) => !heldBefore.includes(id));
    this.hold(this.state() ? found : added.reduce<readonly InscriptionRecord[]>(withOne, kept));
  }

  private hold(held: readonly InscriptionRecord[]): void {
    this.held.set(held);
    this.running.update({ basket: this.heldIds() });
  }

  private choose(options: readonly BasketGroup[]): void {
    this.chosen.set(options);
    this.running.update({ options });
  }

  /** Someone who comes back to the options finds them as they were, as far as they are still offered. */
  private withFormerChoice({ key, title, inscriptions }: Offer): BasketGroup {
    const former = this.chosen().find((group) => group.key === key)?.inscriptions ?? [];
    return { key, title, inscriptions: former.filter(({ id }) => inscriptions.some((option) => option.id === id)) };
  }

  private heldIds(): Id[] {
    return this.held().map(({ id }) => id);
  }

  private changeGroup(
    groupId: number,
    change: (list: readonly TitledInscription[]) => readonly TitledInscription[],
  ): void {
    this.choose(
      this.chosen().map((group, position) =>
        position === groupId ? { ...group, inscriptions: change(group.inscriptions) } : group,
      ),
    );
  }

  private open(page: string, state: SignUpAddressState, skipLocationChange = false): Promise<boolean> {
    return this.globalVars.navigate(page, { fragment: JSON.stringify(state), skipLocationChange });
  }
}
