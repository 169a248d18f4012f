import { computed, Injectable, signal } from '@angular/core';
import type { Message } from './requests/api-error';

export interface Notice {
  readonly type: string;
  readonly mensaje: Message;
}

/** Good news hides itself, everything else stays until somebody closes it. */
export const hidesItself = ({ type }: Notice): boolean => ['success', 'info'].includes(type);

/** Returns how many milliseconds a message stays. A key stands for a short one. */
const longEnoughToRead = (message: Message): number =>
  Math.max(6000, typeof message === 'string' ? message.length * 70 : 0);

/** What the page alert shows, one notice below the other. A screen may also fill `type` and `mensaje`, which replaces all. */
@Injectable({ providedIn: 'root' })
export class PageAlerts {
  private readonly all = signal<readonly Notice[]>([]);
  readonly notices = computed(() => this.all().filter(({ mensaje }) => mensaje));

  get type(): string {
    return this.all().at(-1)?.type ?? '';
  }

  set type(type: string) {
    this.replaceAll({ type, mensaje: this.mensaje });
  }

  get mensaje(): Message {
    return this.all().at(-1)?.mensaje ?? '';
  }

  set mensaje(mensaje: Message) {
    this.replaceAll({ type: this.type, mensaje });
  }

  add(notice: Notice): void {
    // Several parts of a page may fail for the same reason, which is said once.
    this.all.update((notices) => [...notices.filter(({ mensaje }) => mensaje !== notice.mensaje), notice]);
    if (hidesItself(notice)) setTimeout(() => this.takeBack(notice), longEnoughToRead(notice.mensaje));
  }

  takeBack(notice: Notice): void {
    this.all.update((notices) => notices.filter((other) => other !== notice));
  }

  /** Call it when an action begins. The user has read the failures of earlier ones, which would look like its own. */
  beginAction(): void {
    this.all.update((notices) => notices.filter(({ type }) => type !== 'danger'));
  }

  /** Call it when the user turns to the next record. What became of the former one would lie over its buttons. */
  turnToNext(): void {
    this.all.update((notices) => notices.filter(({ type }) => type === 'danger'));
  }

  private replaceAll(notice: Notice): void {
    this.all.set([]);
    this.add(notice);
  }
}
