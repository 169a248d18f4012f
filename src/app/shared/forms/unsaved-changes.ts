import { DestroyRef, ElementRef, inject, Injectable, Injector } from '@angular/core';
import { ActivatedRoute, NavigationCancel, NavigationCancellationCode, NavigationEnd, Router } from '@angular/router';
import { Unsent } from '@core/requests/unsent';
import type { ConfirmType } from '../dialogs/confirm-dialog/confirm-types';
import { openConfirmDialog, prepareConfirmDialog } from '../dialogs/open-dialogs';

/** What a form or a screen would lose if it went away now. */
export interface Changes {
  readonly host: Element;
  /** The route whose removal takes the screen away. For a dialog, it is the route of the screen that opened it. */
  readonly route: ActivatedRoute;
  readonly question: ConfirmType;
  exist(): boolean;
}

/** Asks before changes that have not been sent are lost. `submission` registers every form here. */
@Injectable({ providedIn: 'root' })
export class UnsavedChanges {
  private readonly injector = inject(Injector);
  private readonly unsent = inject(Unsent);
  private readonly watched = new Map<Changes, () => void>();
  /** The user has agreed to lose these, so that the navigation which follows does not ask again. */
  private readonly givenUp = new Set<Changes>();
  private asking: Promise<boolean> | null = null;

  constructor() {
    inject(Router).events.subscribe((event) => {
      const isOver =
        event instanceof NavigationEnd ||
        (event instanceof NavigationCancel && event.code !== NavigationCancellationCode.Redirect);
      if (isOver) this.givenUp.clear();
    });
  }

  /** Returns the function that ends the watch. */
  watch(changes: Changes): () => void {
    const isPending = () => this.pending((other) => other === changes).length > 0;
    this.watched.set(changes, this.unsent.hold(isPending));
    return () => this.forget((other) => other === changes);
  }

  /** Ends the watch over what the condition selects. */
  forget(isOver: (changes: Changes) => boolean): void {
    for (const changes of [...this.watched.keys()].filter(isOver)) {
      this.watched.get(changes)!();
      this.watched.delete(changes);
      this.givenUp.delete(changes);
    }
  }

  /** Changes that the user has not agreed to lose. */
  pending(isLost: (changes: Changes) => boolean = () => true): Changes[] {
    return [...this.watched.keys()].filter(
      (changes) => !this.givenUp.has(changes) && isLost(changes) && changes.exist(),
    );
  }

  /** Returns whether what the condition selects may go: because nothing has changed, or because the user agrees. */
  async mayLose(isLost?: (changes: Changes) => boolean): Promise<boolean> {
    const lost = this.pending(isLost);
    if (!lost.length) return true;
    // A second step while the question is open gets the same answer.
    this.asking ??= openConfirmDialog(this.injector, { type: lost[0].question }).finally(() => (this.asking = null));
    const agrees = await this.asking;
    if (agrees) for (const changes of lost) this.givenUp.add(changes);
    return agrees;
  }
}

/**
 * Makes the application ask before this screen is left while `exist` returns true. Call it in a component's field
 * initializer. A form that uses `submission` needs no call of its own.
 */
export function askBeforeLosing(exist: () => boolean, question: ConfirmType = 'lose-changes'): void {
  const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  const route = inject(ActivatedRoute, { optional: true }) ?? inject(Router).routerState.root;
  const changes = { host, route, question, exist };
  const injector = inject(Injector);
  for (const type of ['input', 'click'])
    host.addEventListener(type, () => prepareConfirmDialog(injector), { capture: true, once: true });
  inject(DestroyRef).onDestroy(inject(UnsavedChanges).watch(changes));
}
