/** Someone asks the club to be verified as a player, or as the guardian of one. */
export interface RoleRequest {
  id: string;
  clubId: string;
  userId: string;
  requestedRole: 'TUT' | 'PLA';
  data: { userId?: string[]; firstName?: string; lastName?: string; birthdate?: string; teamId?: string };
}

export const createRoleRequests = () => ({ roleRequests: [] as RoleRequest[] });
