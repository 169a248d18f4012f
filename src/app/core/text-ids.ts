/**
 * Without digits, so that it never matches a question that a club wrote: the platform puts a number into its name. The
 * `tax` of a price is the id of a tax.
 */
const idName = /^(?:id|tax|[A-Za-z_]+(?:Id|_id))s?$/;
const idLists = /^(?:images|mailUsers|pushUsers|read|sections|teams|users)$/;

/** These signs turn the direction of all text after them, so one in a first name would reverse the surname beside it. */
const directionSigns = /[\u202A-\u202E\u2066-\u2069]/g;

/**
 * Turns every id in an answer into a text, so that the ids of any two answers can be compared. It changes the answer
 * itself, because a table may have thousands of rows. A list without a name is a list of ids. A 0 stands for no record
 * and stays. Names lose what would reverse the text around them.
 */
export function withTextIds<T>(answer: T, listName = 'ids'): T {
  if (!answer || typeof answer !== 'object') return answer;
  const isList = Array.isArray(answer);
  const entries = answer as Record<string, unknown>;
  for (const key of Object.keys(entries)) {
    const value = entries[key];
    const name = isList ? listName : key;
    if (typeof value === 'object') withTextIds(value, name);
    else if (typeof value === 'number' && value && (idName.test(name) || (isList && idLists.test(name))))
      entries[key] = String(value);
    else if (typeof value === 'string' && /name$/i.test(name)) entries[key] = value.replace(directionSigns, '');
  }
  return answer;
}
