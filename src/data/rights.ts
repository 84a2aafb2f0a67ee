import { type Area, settings } from '../shell/settings';

/** Whether the user may see an area at all. Rights that never arrived are no rights. */
export const hasAccess = (area: Area) => Boolean(settings.UserSecurity?.[area]?.trim());
