import { Component, computed, input } from '@angular/core';
import { contactParts } from './contact-parts';

/** Shows phone numbers and e-mail addresses as links. Several may stand in one text, or on lines of their own. */
@Component({
  selector: 'app-contact-text',
  template: `
    @for (part of parts(); track $index) {
      @if (part.href) {
        <!-- A narrow column breaks an address behind its "at" sign. -->
        @let end = part.text.indexOf('@') + 1;
        <a [href]="part.href" (click)="$event.stopPropagation()"
          >{{ part.text.slice(0, end) }}<wbr />{{ part.text.slice(end) }}</a
        >
      } @else {
        <span>{{ part.text }}</span>
      }
    }
  `,
  styles: `
    :host {
      white-space-collapse: preserve-breaks;
    }

    a {
      color: var(--contact-colour);
    }
  `,
})
export class ContactTextComponent {
  readonly text = input.required<string | number | null | undefined>();

  protected readonly parts = computed(() => contactParts(String(this.text() ?? '')));
}
