/** People read and type weights in kilograms, and the platform stores grams. */

/** Nobody weighs less than a kilogram, so a smaller stored number was once typed as kilograms. */
export const kilogramsOf = (stored: number): number => (stored < 1000 ? stored : stored / 1000);

export const gramsOf = (kilograms: number): number => Math.round(kilograms * 1000);
