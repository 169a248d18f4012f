import { inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, of } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CodeNames } from '../../shared/accounting-label-cell.component';

/** The club's payment methods. A table is shown without waiting for them, since each method also has a common name. */
export function methodNames(): Signal<CodeNames> {
  const none: CodeNames = new Map();
  const request = inject(ApiPaymentService).getPaymentConfigAsMap();
  return toSignal(request.pipe(catchError(() => of(none))), { initialValue: none });
}
