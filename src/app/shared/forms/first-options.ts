/** A list of this length can still be read through. */
const longestWhole = 100;
/** Of a longer list, which people search. Material takes a millisecond for each option, on a phone much more. */
const firstOfMany = 30;

/** Returns the options that a select lists, which are the first ones and those chosen, and how many it leaves out. */
export function firstOptions<Option>(found: readonly Option[], isChosen: (option: Option) => boolean) {
  const listed = found.length > longestWhole ? firstOfMany : longestWhole;
  const options = found.filter((option, index) => index < listed || isChosen(option));
  return { options, more: found.length - options.length };
}
