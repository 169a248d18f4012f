/*
 * Draws the application's table component alone on a page, with 10,000 generated rows, so that its
 * speed can be measured apart from the other screens. The rows and column settings are built once,
 * and the component merely hands them to the table. Importing measure replaces window.setTimeout
 * before the application starts, so the delay of a filter passes through that replacement.
 * Finally, measure is put on window, where a script that drives the page can call it.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import type { TableConfigPrototype } from '../../src/app/shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '../../src/app/shared/zaldek-table/zaldek-table.component';
import { measure } from './measure';

const firstNames = ['Ana', 'José', 'María Ángeles', 'Íñigo', 'Nuria', 'Óscar', 'Begoña', 'Sergi', 'Lluc', 'Zoe'];
const surnames = ['Pérez', 'Muñoz', 'García', 'Ibáñez', 'López de la Fuente', 'Ruiz', 'Sáez', 'Vidal', 'Castro'];
/**
 * Steps through the list with a stride that shares no factor with its length, so neighbouring rows
 * differ, yet every run gives the same data. For ten names, index 1 gives 7919 % 10 = 9, hence
 * 'Zoe'.
 */
const pick = <T>(list: T[], i: number): T => list[(i * 7919) % list.length];
const two = (value: number) => String(value).padStart(2, '0');

/**
 * Values depend on the index alone, so runs are comparable. Days stop at 28 to suit every month,
 * and amounts have both signs: row 0 gets 39595 - 12000 = 27595, row 1 gets 7514 - 12000 = -4486.
 */
const rows = Array.from({ length: 10_000 }, (_, i) => ({
  id: i + 1,
  firstName: pick(firstNames, i),
  surnames: `${pick(surnames, i)} ${pick(surnames, i * 5 + 3)}`,
  email: `person${(i * 7919) % 10_000}@club.example`,
  birthdate: `${1950 + ((i * 13) % 65)}-${two(1 + (i % 12))}-${two(1 + (i % 28))}`,
  createdAt: new Date(Date.UTC(2024, 0, 1, 0, i * 37)).toISOString(),
  value: (((i + 5) * 7919) % 40_000) - 12_000,
  teams: i % 7,
  member: i % 3 === 0,
  concept: i % 5 ? `Cuota ${i % 12}` : null,
  section: i % 4 ? 'Baloncesto' : 'Fútbol sala',
  city: i % 2 ? 'Sant Cugat del Vallès' : 'Bilbao',
}));

const text = { sort: true, filter: true } as const;

/** The list is as long and wide as a club's largest. */
@Component({
  selector: 'app-table-bench',
  imports: [ZaldekTableComponent],
  template: `<app-zaldek-table [settings]="settings" [source]="rows" />`,
})
class TableBenchComponent {
  protected readonly rows = rows;
  protected readonly settings: TableConfigPrototype<(typeof rows)[number]> = {
    class: 'full-height-zaldek-table',
    multipleSelect: {},
    columns: {
      id: { title: 'id', type: 'number', ...text, filterType: { type: 'number' } },
      firstName: { title: 'name', ...text, stickedFront: true },
      surnames: { title: 'surnames', ...text },
      email: { title: 'email', ...text },
      birthdate: { title: 'birthdate', type: 'date', ...text, filterType: { type: 'date' } },
      createdAt: { title: 'date', type: 'date', dateFormat: 'L - LT', ...text, filterType: { type: 'date' } },
      value: { title: 'amount', type: 'money', ...text, filterType: { type: 'money' } },
      teams: { title: 'teams', type: 'number', ...text, filterType: { type: 'number' } },
      member: { title: 'member', type: 'bool', sort: true },
      concept: { title: 'concept', ...text },
      section: { title: 'section', ...text },
      city: { title: 'city', ...text },
    },
  };
}

Object.assign(window, { measure });
await bootstrapApplication(TableBenchComponent, { providers: [provideHttpClient(), provideTranslateService()] });
