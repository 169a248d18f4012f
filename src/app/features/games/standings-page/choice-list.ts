import { computed, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import type { Id } from '@core/records';
import { served } from '@core/served';
import { loaded } from '../shared/loaded';
import type { Option } from '../option';

export type ChoiceList<T extends Option = Option> = ReturnType<typeof choiceList<unknown, T>>;

/**
 * One select in a chain of them. It loads its options whenever `parent` has a new value, and then starts on the
 * `wanted` option or else on the first. Call it in a field initializer, with a name that no other select has.
 */
export function choiceList<Parent, T extends Option>(
  name: string,
  parent: () => Parent | undefined,
  load: (parent: Parent) => Observable<T[]>,
  wanted: (options: readonly T[]) => Id | undefined,
) {
  const list = rxResource<T[], Parent | undefined>({
    ...served(name),
    params: parent,
    stream: ({ params }) => load(params),
  });
  const options = computed(() => loaded(list) ?? []);
  const id = linkedSignal<T[], Id | undefined>({ source: options, computation: wanted });
  const chosen = computed(() => options().find((option) => option.id === id()) ?? options().at(0));
  return { list, options, chosen, choose: (value: Id) => id.set(value) };
}
