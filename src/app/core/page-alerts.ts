import { computed, Injectable, signal } from '@angular/core';
import { mayBeDone } from './requests/api-error';
import type { Message } from './requests/api-error';

export interface Notice {
  readonly type: string;
  readonly mensaje: Message;
  /** The action that shows this notice takes it back once the response has come. */
  readonly isWaiting?: boolean;
  /** The notice adds to what an action has done, so it replaces no failure, and none replaces it. */
  readonly isRemark?: boolean;
}

const isUrgent = ({ type }: Notice) => type !== 'success';
const isRemark = (notice: Notice) => !!notice.isRemark;

/**
 * The notices of all actions. The page alert has room for one, so it shows the latest that is urgent, or else the latest.
 * Remarks come after other urgent notices. A screen may also fill `type` and `mensaje`, which replaces all notices.
 */
@Injectable({ providedIn: 'root' })
export class PageAlerts {
  private readonly notices = signal<readonly Notice[]>([]);
  private readonly shown = computed(() => {
    const urgent = this.notices().filter(isUrgent);
    return urgent.findLast((notice) => !isRemark(notice)) ?? urgent.at(-1) ?? this.notices().at(-1);
  });
  /** The user had read these when they began their latest action. */
  private read: readonly Notice[] = [];

  get type(): string {
    return this.shown()?.type ?? '';
  }

  set type(type: string) {
    this.notices.set([{ type, mensaje: this.mensaje }]);
  }

  get mensaje(): Message {
    return this.shown()?.mensaje ?? '';
  }

  set mensaje(mensaje: Message) {
    this.notices.set(mensaje ? [{ type: this.type, mensaje }] : []);
  }

  /** A notice replaces the outcomes of other actions, except those that the user would miss. */
  add(notice: Notice): void {
    const stays = (other: Notice) => {
      if (notice.isWaiting) return other.isWaiting || mayBeDone(other.mensaje);
      const isReplaced = isUrgent(notice) && isRemark(notice) === isRemark(other);
      return other.isWaiting || (!isReplaced && isUrgent(other) && !this.read.includes(other));
    };
    this.notices.update((notices) => [...notices.filter(stays), notice]);
  }

  /** Returns whether the notice was still there. */
  takeBack(notice: Notice): boolean {
    const isThere = this.notices().includes(notice);
    if (isThere) this.notices.update((notices) => notices.filter((other) => other !== notice));
    return isThere;
  }

  /** Call it when an action begins. The user has read the failures of earlier ones, which would look like its own. */
  beginAction(): void {
    this.notices.update((notices) => notices.filter((notice) => notice.type !== 'danger' || notice.isWaiting));
    this.read = this.notices();
  }

  /** The user has read the notice shown. Only a remark that has waited behind it comes next. */
  close(): void {
    const shown = this.shown();
    this.notices.update((notices) => notices.filter((notice) => isRemark(notice) && notice !== shown));
  }
}
