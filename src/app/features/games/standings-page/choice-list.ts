import { computed, linkedSignal } from '@angular/core';
import type { ObservableInput } from 'rxjs';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { sameContent, servedResource } from '@core/served';
import type { Option } from '../option';

export type ChoiceList<T extends Option = Option> = ReturnType<typeof choiceList<unknown, T>>;

/**
 * One select in a chain of them. It loads its options whenever `parent` has a new value, and then starts on the
 * `wanted` option or else on the first. A choice stays while its options are loaded again. Call it in a field
 * initializer, with a name that no other select has.
 */
export function choiceList<Parent, T extends Option>(
  name: string,
  parent: () => Parent | undefined,
  load: (parent: Parent) => ObservableInput<T[]>,
  wanted: (options: readonly T[]) => Id | undefined,
) {
  const list = servedResource(name, { params: parent, load });
  const options = computed(() => loaded(list) ?? []);
  const id = linkedSignal<{ options: T[]; parent?: Parent }, Id | undefined>({
    source: () => ({ options: options(), parent: parent() }),
    computation: (source, previous) => {
      const isSameList = previous && sameContent(previous.source.parent, source.parent);
      const isKept = isSameList && source.options.some((option) => option.id === previous.value);
      return isKept ? previous.value : wanted(source.options);
    },
  });
  const chosen = computed(() => options().find((option) => option.id === id()) ?? options().at(0), {
    equal: sameContent,
  });
  return { list, options, chosen, choose: (value: Id) => id.set(value) };
}
