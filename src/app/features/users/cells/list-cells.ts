/*
 * Defines list cells for the user tables, which differ in how they turn a value into lines. Each
 * takes the raw value, lets `entriesOf` replace anything but an array by an empty list, and maps
 * the entries for `CellLinesComponent`, which folds them and shows a dash when there are none.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { PositionEntry, RelativeEntry } from '@core/records';
import { CellLinesComponent } from './cell-lines.component';
import type { CellLine } from './cell-lines.component';
import { addressLine, entriesOf, positionKey, relativeOf, teamName } from './cell-texts';
import type { NamedAddress } from './cell-texts';

/**
 * Shared by all the cells here, so each class has to offer its result as `lines`.
 */
const template = '<app-cell-lines [lines]="lines()" />';

@Component({ selector: 'app-user-tutors-cell', imports: [CellLinesComponent], template })
export class CustomRenderUserListTutorsComponent {
  readonly value = input<unknown>();
  protected readonly lines = computed(() =>
    entriesOf<RelativeEntry<'user'>>(this.value()).map((tutor) => relativeOf('user', tutor)),
  );
}

@Component({ selector: 'app-user-supervised-cell', imports: [CellLinesComponent], template })
export class CustomRenderUserListSupervisedComponent {
  readonly value = input<unknown>();
  protected readonly lines = computed(() =>
    entriesOf<RelativeEntry<'supervised'>>(this.value()).map((child) => relativeOf('supervised', child)),
  );
}

@Component({ selector: 'app-user-teams-cell', imports: [CellLinesComponent], template })
export class CustomRenderUserListTeamsComponent {
  readonly value = input<unknown>();
  /**
   * The full title stays for the unfolded list and the tooltip, while the folded cell shows
   * "Infantil (A)" for "Infantil (A) (2026/27) (Baloncesto)".
   */
  protected readonly lines = computed(() =>
    entriesOf<CellLine>(this.value()).map((team) => ({ ...team, brief: teamName(team.title) })),
  );
}

@Component({ selector: 'app-user-values-cell', imports: [CellLinesComponent], template })
export class CustomRenderUserListValuesComponent {
  readonly value = input<unknown>();
  protected readonly lines = computed(() => entriesOf<string>(this.value()).map((title) => ({ title })));
}

@Component({ selector: 'app-user-addresses-cell', imports: [CellLinesComponent], template })
export class CustomRenderUserListAddressesComponent {
  readonly value = input<unknown>();
  /**
   * Missing parts are left out: the address "Mayor 1", country "España" and city "Soria" give
   * "Mayor 1, España, Soria".
   */
  protected readonly lines = computed(() =>
    entriesOf<NamedAddress>(this.value()).map((place) => ({ title: addressLine(place) })),
  );
}

@Component({ selector: 'app-user-positions-cell', imports: [CellLinesComponent], template })
export class CustomRenderUserListPositionsComponent {
  private readonly translate = inject(TranslateService);

  readonly value = input<unknown>();
  protected readonly lines = computed(() =>
    entriesOf<PositionEntry>(this.value())
      .filter(({ type }) => type === 'COA' || type === 'PLA')
      .map(({ type, code, team }) => {
        // The filter above leaves two types, so whatever is not `COA` is a player.
        const position = this.translate.instant(positionKey(type === 'COA' ? 'coach' : 'player', code));
        return { title: `${position} (${team})` };
      }),
  );
}
