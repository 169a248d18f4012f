import { HttpEventType } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { tap } from 'rxjs';

/** What one press of a button sends, and what is sent because of the responses. */
export class RequestChain {
  /** Without one, as after a question in a dialog, it may belong to any action that runs. */
  hasAction = false;
}

/** Knows which chain the running code belongs to, so that each action can tell its requests from those of others. */
@Injectable({ providedIn: 'root' })
export class RequestChains {
  private running: RequestChain | null = null;

  current(): RequestChain {
    return this.running ?? this.goOn(new RequestChain());
  }

  /** What runs until the next turn of the event loop belongs to this chain. */
  goOn(chain: RequestChain): RequestChain {
    this.running = chain;
    setTimeout(() => {
      if (this.running === chain) this.running = null;
    });
    return chain;
  }
}

export const requestChainInterceptor: HttpInterceptorFn = (request, next) => {
  const chains = inject(RequestChains);
  const chain = chains.current();
  return next(request).pipe(
    tap({ next: ({ type }) => type === HttpEventType.Response && chains.goOn(chain), error: () => chains.goOn(chain) }),
  );
};
