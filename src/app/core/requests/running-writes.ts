import { HttpEventType } from '@angular/common/http';
import type { HttpErrorResponse, HttpEvent, HttpInterceptorFn } from '@angular/common/http';
import { DOCUMENT, inject, Injectable, InjectionToken } from '@angular/core';
import { catchError, EMPTY, filter, Subject, takeUntil, tap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { Action } from './action';
import { isUnanswered, LostWrite } from './api-error';
import { isRepeatable, onlyReads } from './request-marks';
import { noResponse } from './time-limit.interceptor';

/** What one click sends, and what is sent because of the responses. */
interface RequestChain {
  /** Without one, as after a question in a dialog, it may belong to any action that runs. */
  hasAction: boolean;
  /** How often users had signed out in this tab when it began. */
  readonly signOuts: number;
}

/** Completes when the write ends. */
export interface RunningWrite extends Observable<never> {
  readonly chain?: RequestChain;
  /** Whether it may be sent again without harm. */
  readonly isRepeatable?: boolean;
  /**
   * Ends the write like a lost connection. Browsers send a write again when its connection closes without a response, so
   * one that nobody waits for could still be carried out a second time, long after the user has looked whether it was.
   */
  readonly giveUp?: () => void;
}

/** Emits a write that has had no response for 20 seconds. It goes on and may still succeed. */
export const SILENT_WRITES = new InjectionToken('SILENT_WRITES', { factory: () => new Subject<RunningWrite>() });

/**
 * Guesses which click a request goes back to, since the browser does not tell: whatever runs until the next turn of the
 * event loop belongs to the click or the response that came last. No other code may guess.
 */
@Injectable({ providedIn: 'root' })
export class RequestChains {
  readonly runningWrites = new Set<RunningWrite>();
  /** A new document would cut these off, also between two of their requests. */
  readonly runningActions = new Set<Action>();
  private readonly silentWrites = inject(SILENT_WRITES);
  private running: RequestChain | null = null;
  private signOuts = 0;

  constructor() {
    // On a slow device a click may come before the turn that ends with a response.
    inject(DOCUMENT).addEventListener('click', () => (this.running = null), { capture: true });
  }

  /** Resolves when nothing is being sent any more. */
  async allSent(): Promise<void> {
    while (this.runningActions.size + this.runningWrites.size) await new Promise((resolve) => setTimeout(resolve, 100));
  }

  current(): RequestChain {
    return this.running ?? this.goOn({ hasAction: false, signOuts: this.signOuts });
  }

  goOn(chain: RequestChain): RequestChain {
    this.running = chain;
    setTimeout(() => {
      if (this.running === chain) this.running = null;
    });
    return chain;
  }

  /** Call it when an action begins, or right after it has sent its first request. */
  beginAction() {
    const chain = this.current();
    chain.hasAction = true;
    const earlier = new Set(this.runningWrites);
    const isOfFormerUser = () => this.isOfFormerUser(chain);
    const isOwn = (write: RunningWrite) => write.chain === chain || !(write.chain?.hasAction || earlier.has(write));
    return { isOfFormerUser, slowWrites: this.silentWrites.pipe(filter((write) => isOwn(write) && !isOfFormerUser())) };
  }

  /** Whether the user has signed out since the click that the running code goes back to, so that nothing may tell of it. */
  isOfFormerUser(chain = this.running): boolean {
    return !!chain && chain.signOuts < this.signOuts;
  }

  noteSignOut(): void {
    this.signOuts++;
    this.running = null;
  }
}

/** Keeps account of the writes that are under way, and of what each request follows from. */
export const runningWritesInterceptor: HttpInterceptorFn = (request, next) => {
  const chains = inject(RequestChains);
  const chain = chains.current();
  const goOn = tap<HttpEvent<unknown>>({
    next: ({ type }) => type === HttpEventType.Response && chains.goOn(chain),
    error: () => chains.goOn(chain),
  });
  if (onlyReads(request)) return next(request).pipe(goOn);
  // What the former user has begun must not go on in the name of the next one.
  if (chains.isOfFormerUser(chain)) return EMPTY;

  const [silentWrites, givenUp] = [inject(SILENT_WRITES), new Subject<never>()];
  const write = Object.assign(new Subject<never>(), {
    chain,
    isRepeatable: isRepeatable(request),
    giveUp: () => givenUp.error(noResponse(request)),
  });
  chains.runningWrites.add(write);
  // Photos travel in the body and take long on a slow line, so every 50 kB get another second.
  const patience = 20_000 + String(request.serializeBody() ?? '').length / 50;
  const timer = setTimeout(() => silentWrites.next(write), patience);
  const end = () => {
    clearTimeout(timer);
    chains.runningWrites.delete(write);
    write.complete();
  };
  const nameLoss = (error: HttpErrorResponse) =>
    throwError(() => (isUnanswered(error) ? new LostWrite(error, write.isRepeatable) : error));
  return next(request).pipe(
    takeUntil(givenUp),
    tap({ next: ({ type }) => type === HttpEventType.Response && end(), error: end, finalize: end }),
    goOn,
    catchError(nameLoss),
  );
};
