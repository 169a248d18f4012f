import type { Achievement } from '@core/records';

const pointsToGoal = ({ total, userAchievement }: Achievement) => total - (userAchievement?.progress ?? 0);

/** The unlocked ones keep their order, and the pending ones start with the nearest. */
export const splitAchievements = (all: readonly Achievement[]) => ({
  unlocked: all.filter(({ userAchievement }) => userAchievement?.complete),
  pending: all
    .filter(({ userAchievement }) => !userAchievement?.complete)
    .sort((one, other) => pointsToGoal(one) - pointsToGoal(other)),
});

export const percentReached = ({ total, userAchievement }: Achievement): number =>
  (100 * Math.min(userAchievement?.progress ?? 0, total)) / total;
