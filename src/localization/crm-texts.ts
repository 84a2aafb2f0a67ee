import { addEnglish } from './language';
import en_US_crm from './tables/en_US_crm.json';

/** The texts of the screens behind the sign-in come with them. Whoever imports this has them. */
addEnglish(en_US_crm);
