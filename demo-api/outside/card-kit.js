/* global document, setTimeout, window */
// Stands in for the card processor's browser kit, as far as the application uses it. No card data leaves the page.
// Any number with a valid check digit is accepted (4242 4242 4242 4242), except:
//   4000 0000 0000 0002  is refused at once;
//   4000 0000 0000 0341  and  4000 0000 0000 0069  are accepted here and refused when they are charged.
(() => {
  const refusal = (code, message) => ({ type: 'validation_error', code, message });

  // Doubles every second digit from the right and subtracts 9 from results above 9; the sum must
  // be a multiple of ten. For 4242 4242 4242 4242 that is 8 × 8 + 8 × 2 = 80.
  function hasCheckDigit(number) {
    const digits = [...number].reverse().map((digit, place) => Number(digit) * (place % 2 ? 2 : 1));
    return digits.reduce((sum, digit) => sum + (digit > 9 ? digit - 9 : digit), 0) % 10 === 0;
  }

  // Expects digits only and returns the first problem in field order, or undefined for a complete
  // card.
  function problemOf({ number, expiry, cvc }) {
    if (number.length < 16) return refusal('incomplete_number', 'El número de la tarjeta está incompleto.');
    if (!hasCheckDigit(number)) return refusal('invalid_number', 'El número de la tarjeta no es válido.');
    if (expiry.length < 4) return refusal('incomplete_expiry', 'La fecha de caducidad está incompleta.');
    const month = Number(expiry.slice(0, 2));
    // Date counts months from zero, so the typed month points to the first day of the next one:
    // 12/30 becomes 1 January 2031, and the card lasts through December. Taking the last two
    // digits allows both 1230 and 122030.
    if (month < 1 || month > 12 || new Date(2000 + Number(expiry.slice(-2)), month) < new Date()) {
      return refusal('invalid_expiry', 'La fecha de caducidad no es válida.');
    }
    return cvc.length < 3 ? refusal('incomplete_cvc', 'El código de seguridad está incompleto.') : undefined;
  }

  function field(label, placeholder, maxLength, width) {
    const input = Object.assign(document.createElement('input'), { placeholder, maxLength, inputMode: 'numeric' });
    input.setAttribute('aria-label', label);
    input.style.cssText = `flex: ${width} 1 ${width}ch; min-width: 0; border: 0; padding: 4px 0; background: none; font: 16px system-ui`;
    return input;
  }

  function createCard({ classes = {} } = {}) {
    const number = field('Número de tarjeta', 'Número de tarjeta', 19, 20);
    const expiry = field('Caducidad', 'MM/AA', 7, 7);
    const cvc = field('CVC', 'CVC', 4, 5);
    const box = document.createElement('div');
    box.style.cssText = 'display: flex; gap: 8px';
    box.append(number, expiry, cvc);

    const listeners = [];
    // Filtering makes a new list, so a listener added while an event runs first hears the next
    // one.
    const emit = (name, event) => listeners.filter(([type]) => type === name).forEach(([, run]) => run(event));
    const digitsOf = (input) => input.value.replace(/\D/g, '');
    const read = () => ({ number: digitsOf(number), expiry: digitsOf(expiry), cvc: digitsOf(cvc) });
    /** An unfinished entry is an error only once the user has left the card. */
    const report = (hasLeft) => {
      const problem = problemOf(read());
      const empty = !Object.values(read()).join('');
      // While typing, 4242 reports complete: false without an error; leaving the card then reports
      // incomplete_number. A wrong check digit shows at once, and an empty card shows no error.
      const isShown = problem && !empty && (hasLeft || !problem.code.startsWith('incomplete'));
      emit('change', { elementType: 'card', empty, complete: !problem, error: isShown ? problem : undefined });
    };
    box.addEventListener('input', () => report(false));
    // Moving between the three inputs stays inside the box and reports nothing. When focus goes to
    // no element, relatedTarget is null, which counts as leaving.
    box.addEventListener('focusout', ({ relatedTarget }) => box.contains(relatedTarget) || report(true));

    const card = {
      read,
      mount(target) {
        const host = typeof target === 'string' ? document.querySelector(target) : target;
        if (!host) throw new Error(`The selector ${target} names no element`);
        if (classes.base) host.classList.add(classes.base);
        // The same box is moved into the host, so mounting again keeps what was typed.
        host.replaceChildren(box);
        // Delayed so that a ready listener added right after mount still hears the event.
        setTimeout(() => emit('ready', { elementType: 'card' }));
      },
      on: (name, run) => (listeners.push([name, run]), card),
      focus: () => number.focus(),
      // Setting a value from code fires no input event, so clearing sends no change event.
      clear: () => [number, expiry, cvc].forEach((input) => (input.value = '')),
      unmount: () => box.remove(),
      destroy: () => {
        // Emptied in place because emit reads this same array. Unmounting keeps the listeners, so
        // the card can be mounted again.
        listeners.length = 0;
        box.remove();
      },
    };
    return card;
  }

  // Problems come back as an error in the resolved result, not as a rejection, so callers must
  // look at it.
  async function createPaymentMethod({ card }) {
    const entry = card.read();
    const error = problemOf(entry);
    if (error) return { error };
    const last4 = entry.number.slice(-4);
    if (last4 === '0002')
      return { error: { type: 'card_error', code: 'card_declined', message: 'Tarjeta rechazada.' } };
    // Only a leading 4 gives visa; any other number counts as mastercard.
    const brand = entry.number.startsWith('4') ? 'visa' : 'mastercard';
    const expiry = { exp_month: Number(entry.expiry.slice(0, 2)), exp_year: 2000 + Number(entry.expiry.slice(-2)) };
    const id = `pm_${brand}_${last4}_${Math.random().toString(36).slice(2)}`;
    return { paymentMethod: { id, type: 'card', card: { brand, last4, ...expiry } } };
  }

  window.Stripe = () => ({
    // The requested element type is ignored: what is created is a whole card.
    elements: () => ({ create: (_type, options) => createCard(options) }),
    createPaymentMethod,
  });
})();
