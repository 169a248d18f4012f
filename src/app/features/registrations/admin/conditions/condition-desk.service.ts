/*
 * Loads the conditions as list rows and opens the dialogs and requests that add, edit or delete
 * one. It has no `providedIn`, so it must be listed among the providers of whatever uses it.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { followingResource } from '@core/requests/following-resource';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { openConditionDialog } from '../dialogs/open-dialogs';
import { conditionRow } from './condition';
import type { ConditionListRow } from './condition';

/** Holds the club's conditions and all actions on them. */
@Injectable()
export class ConditionDesk {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly injector = inject(Injector);

  /**
   * The actions below never write to this list themselves.
   */
  readonly conditions = followingResource(['registration'], {
    stream: () => this.apiInscriptionsService.getCheckForms().pipe(map((conditions) => conditions.map(conditionRow))),
  });

  documentUrl({ id }: ConditionListRow): string {
    return this.apiInscriptionsService.getCheckFormsDocumentUrl(id);
  }

  /**
   * A dialog closed without a result ends silently.
   */
  async add(): Promise<void> {
    if (await openConditionDialog(this.injector)) showSuccess(this.injector, 'module.registrations.condition_created');
  }

  /**
   * Just the id and name are passed on, and the dialog's result is not used here.
   */
  async edit({ id, name }: ConditionListRow): Promise<void> {
    await openConditionDialog(this.injector, { id, name });
  }

  /**
   * The delete request is created after the confirmation, so declining leaves the condition
   * untouched.
   */
  async remove({ id, name }: ConditionListRow): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-checkForm', subject: name }))) return;
    await attemptOnRows(
      this.injector,
      { rows: 'conditions', action: 'remove' },
      1,
      this.apiInscriptionsService.deleteCheckForms(id),
    );
  }
}
