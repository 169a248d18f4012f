import type { AllowedRole } from '@core/rights';

/** Builds the route data that `RoleGuard` reads. Route data is untyped, so a mistyped role would go unnoticed there. */
export const rolesAllowed = (...roles: [AllowedRole, ...AllowedRole[]]) => ({ rolesAllowed: roles });
