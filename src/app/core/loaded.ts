import type { Resource } from '@angular/core';

/** Returns a resource's value, or undefined while it has none. `value()` itself throws after a failure. */
export const loaded = <T>(resource: Resource<T>): T | undefined => (resource.hasValue() ? resource.value() : undefined);
