import type { Fault } from '@core/records';

/** The states of a player at a training, in display order. The platform spells "assits" so. */
export const faults: readonly { type: Fault; text: string; icon: string; colour: string }[] = (
  [
    ['assits', 'fas fa-circle-check', 'var(--good)'],
    ['late', 'fas fa-clock', '#b45309'],
    ['justify', 'far fa-circle-xmark', '#b45309'],
    ['lesion', 'fas fa-circle-plus', '#0b7285'],
    ['sick', 'fas fa-virus', '#0b7285'],
    ['notjustify', 'fas fa-circle-xmark', 'var(--bad)'],
  ] as const
).map(([type, icon, colour]) => ({ type, icon, colour, text: `module.calendar.attendance.${type}` }));

export const faultOf = (type: string) => faults.find((fault) => fault.type === type);

export const isPresent = (type: Fault): boolean => type === 'assits' || type === 'late';
