import { computed, InjectionToken, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { isObservable, lastValueFrom, Subject, Subscription } from 'rxjs';
import { PageAlerts } from '../page-alerts';
import { errorKey, isUnanswered, unansweredMessage } from './api-error';
import type { ErrorKeys, Message } from './api-error';
import { SILENT_WRITES, UnderWay } from './running-writes';
import type { RunningWrite } from './running-writes';

/**
 * An action is `slow` while a response is long in coming, so that nobody has to wait for it any longer, and `lost` if the
 * response never came: it may have been carried out. If it fails for any other reason, it is `refused`.
 */
export type ActionState = 'running' | 'slow' | 'lost' | 'refused' | 'done';

/** Emits when the user opens the page that shows whether an action was carried out. */
export const OUTCOME_CHECKS = new InjectionToken('OUTCOME_CHECKS', { factory: () => new Subject<void>() });

/** What a click has begun, from its first request to the message that says how it has ended. */
export class Action {
  private readonly slowWrites = signal<readonly RunningWrite[]>([]);
  private readonly ending = signal<readonly [ActionState, Message] | null>(null);
  private readonly status = computed((): readonly [ActionState, Message] => {
    // What must not be done twice has the more important message.
    const slow = this.slowWrites().find(({ isRepeatable }) => !isRepeatable) ?? this.slowWrites()[0];
    return this.ending() ?? (slow ? ['slow', unansweredMessage(slow, this.errorKeys)] : ['running', '']);
  });
  readonly state = computed(() => this.status()[0]);
  /** What the user has to know: that a response is missing, or why the action has failed. Else "". */
  readonly message = computed(() => this.status()[1]);
  /** Emits when the action gets slow. */
  readonly slowed = new Subject<void>();
  /** Resolves once the action has ended, with its result or, if it has failed, with undefined. */
  ended!: Promise<unknown>;
  /** Why it has failed. */
  error: unknown;
  private readonly watch = new Subscription();
  private readonly underWay: UnderWay;

  constructor(
    injector: Injector,
    private readonly errorKeys?: ErrorKeys | string,
  ) {
    injector.get(PageAlerts).beginAction();
    this.underWay = injector.get(UnderWay);
    // If several actions run, each of them says that a response is missing.
    this.watch.add(injector.get(SILENT_WRITES).subscribe((write) => this.waitFor(write)));
    this.watch.add(injector.get(OUTCOME_CHECKS).subscribe(() => this.giveUp()));
  }

  /** Waits for the promise or observable that `act` returns. */
  start(act: () => unknown): this {
    this.underWay.actions.add(this);
    this.ended = this.run(act);
    return this;
  }

  /**
   * Call it when the user goes on although the action is slow: they may look whether it was carried out, and what they see
   * must stay true.
   */
  giveUp(): void {
    // What still runs after the action belongs to another one.
    if (!this.ending()) for (const write of this.slowWrites()) write.giveUp?.();
  }

  private async run(act: () => unknown): Promise<unknown> {
    try {
      const result = act();
      const value = await (isObservable(result) ? lastValueFrom(result, { defaultValue: null }) : result);
      this.end('done', '');
      return value;
    } catch (error) {
      this.error = error;
      this.end(isUnanswered(error) ? 'lost' : 'refused', errorKey(error, this.errorKeys));
      return undefined;
    }
  }

  private end(state: ActionState, message: Message): void {
    this.ending.set([state, message]);
    this.watch.unsubscribe();
    this.underWay.actions.delete(this);
  }

  private waitFor(write: RunningWrite): void {
    this.slowWrites.update((writes) => [...writes, write]);
    write.subscribe({ complete: () => this.slowWrites.update((writes) => writes.filter((one) => one !== write)) });
    this.slowed.next();
  }
}
