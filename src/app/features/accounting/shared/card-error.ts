const explained = ['card_declined', 'expired_card'];

/** Returns what follows "module.accounting." in the text key that explains an error of the card processor. */
export function cardErrorLabel(code = ''): string {
  return `stripeInfo_error_${explained.includes(code) ? code : 'other'}`;
}
