/** Material takes seconds to create thousands of options. The search finds the others. */
const listedAtOnce = 100;

/** Returns the options that a select lists, which are the first ones and those chosen, and how many it leaves out. */
export function firstOptions<Option>(found: readonly Option[], isChosen: (option: Option) => boolean) {
  const options = found.filter((option, index) => index < listedAtOnce || isChosen(option));
  return { options, more: found.length - options.length };
}
