import { _IdGenerator } from '@angular/cdk/a11y';
import { Injectable } from '@angular/core';

/** Numbers the elements of each page from zero. The original counts on from one visitor to the next. */
@Injectable()
export class IdsOfPage extends _IdGenerator {
  private readonly counts = new Map<string, number>();

  override getId(prefix: string): string {
    const count = this.counts.get(prefix) ?? 0;
    this.counts.set(prefix, count + 1);
    return `${prefix}${count}`;
  }
}
