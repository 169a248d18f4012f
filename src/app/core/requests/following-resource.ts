import type { ResourceLoaderParams, ResourceRef } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { followRecords, readAgain } from './record-changes';
import type { RecordKind } from './written-records';

interface Reading<Value, Params> {
  params?: () => Params;
  stream: (request: ResourceLoaderParams<Params>) => ObservableInput<Value>;
}

/**
 * A resource that is read again after records of these kinds were written. Call it in a field initializer.
 *
 *     readonly games = followingResource(['game', 'team'], { stream: () => this.api.getGames() });
 */
export function followingResource<Value, Params = undefined>(
  kinds: readonly RecordKind[],
  { params, stream }: Reading<Value, Params>,
): ResourceRef<Value | undefined> {
  const list = rxResource({ params, stream: (request) => from(stream(request)) });
  followRecords(kinds, () => readAgain(list));
  return list;
}
