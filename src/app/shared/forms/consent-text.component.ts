import { Component, computed, inject, input } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';

/** A catalogue text with links to the club's pages, which open without leaving the form. */
@Component({
  selector: 'app-consent-text',
  template: `<span [innerHTML]="markup()"></span>`,
})
export class ConsentTextComponent {
  private readonly globalVars = inject(GlobalVars);

  readonly text = input.required<string>();

  private readonly translated = translate(() => this.text());
  protected readonly markup = computed(() =>
    String(this.translated()).replace(
      /href='(\/[^']*)'/g,
      (_, address: string) => `href='${this.globalVars.setLanguageInUrl(address)}'`,
    ),
  );
}
