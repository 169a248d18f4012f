import { DestroyRef, inject, untracked } from '@angular/core';
import type { Subscription } from 'rxjs';
import { Subject } from 'rxjs';

type Payload<Events, Name extends keyof Events> = undefined extends Events[Name]
  ? [payload?: Events[Name]]
  : [payload: Events[Name]];

/**
 * Named events with typed payloads. Current subscribers receive them in order of subscription before `broadcast`
 * returns; nothing is replayed.
 */
export class EventStream<Events extends object> {
  private readonly events = new Subject<{ type: keyof Events; payload: unknown }>();

  broadcast<Name extends keyof Events & string>(type: Name, ...[payload]: Payload<Events, Name>): void {
    untracked(() => this.events.next({ type, payload }));
  }

  /** Unsubscribes on destroy if called in an injection context; otherwise the caller must unsubscribe. */
  subscribe<Name extends keyof Events & string>(type: Name, handler: (payload: Events[Name]) => void): Subscription {
    const subscription = this.events.subscribe((event) => {
      if (event.type === type) handler(event.payload as Events[Name]);
    });
    destroyRefOfCaller()?.onDestroy(() => subscription.unsubscribe());
    return subscription;
  }
}

function destroyRefOfCaller(): DestroyRef | null {
  try {
    return inject(DestroyRef);
  } catch {
    return null;
  }
}
