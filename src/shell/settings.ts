import { reactive } from './reactive';

/** The folder of the gateway's services below the server address. */
export const gatewayFolder = 'ostrelshared/backend';

/** Names every store that the app keeps on the device. */
export const appName = 'TarvikOstrelCrm';

/*
 * What is kept on the device is declared in classes: unlike interfaces they still know the names of their members while
 * the app runs, so whatever is declared in one of them is there at the next start. An absent member was never set; that
 * differs from an empty text.
 */

/** What the installation is set to. It lies open, so no secret may stand here. */
export class InstallationSettings {
  /** The gateway's address as the user gave it; a browser uses the page's own address while it is empty. */
  serverUrl?: string;
  acceptedTerms?: boolean | '';
  /** The user's consent to usage tracking. */
  googleAnalytics?: boolean | '';
  compatibilityModeMessageShown?: boolean;
  /** Whether the device counts wrong PINs from the first one on; earlier versions didn't. */
  hasPinCount?: boolean;
}

interface CoreSettings extends InstallationSettings {
  /** False once the device's key store has turned out to be unusable, which means: no screen lock. */
  DeviceHasPasscode?: boolean;
  /** The gateway demands a device with a screen lock; absent until the gateway has spoken in this run. */
  PasscodeRequired?: boolean;
  /** The app was updated from a version that kept its settings in plain text. */
  NewAppInstalled?: boolean;
  /** Translations that a server may have handed to an earlier version; they win over the string tables. */
  appDictionary?: string;
  frameworkDictionary?: string;
}

export interface DomainLogin {
  userName: string;
  password: string;
  domain: string;
}

/** The parameters of the last sign-in that the back end accepted; a right PIN sends them again. */
export interface AuthInfo {
  username: string;
  password: string;
  databaseDesc: string;
  integrated: boolean;
  domain: string;
  uiCulture: string;
  update: boolean;
  newPswdHash: string;
}

export interface VersionInfo {
  SoftwareVersion: string;
  DatabaseVersion: string;
  DisplaySoftwareVersion: string;
  OstrelServicesVersion: string;
}

/** What the firm calls a record kind: "[Client]" may read "Firm". */
interface SystemLabel {
  PlaceHolder: string;
  LabelValue: string;
}

/** One row of the back end's screen designer: captions and flags of one element of a screen. */
export interface DesignerRow {
  Area: string;
  ElementID: string;
  GridID: string;
  Caption1: string;
  Caption2: string;
  Required: string;
  Hidden: string;
  Locked: string;
}

/** A field that the firm has added to a kind of record. */
export interface CustomColumn {
  Name: string;
  /** "Contacts", "Clients", "Opportunities" or "Activity"; others have no fields here. */
  InfoCenterArea: string;
  Label: string;
  DataType: string;
  /** The section that the field stands in, with markup's entities: "Site &amp; Building". */
  sectionName?: string | null;
  /** What a new record begins with. "[TODAY]" is the day on which it is made. */
  DefaultValue?: string | null;
  Decimals?: number | string | null;
  MinValue?: number | string | null;
  MaxValue?: number | string | null;
  /** "N" where a drop-down list takes other values, too. */
  LimitToList?: string | null;
  /** Any text means yes. */
  Required?: string | null;
}

export type Area = 'Contacts' | 'Clients' | 'Opportunities' | 'Calendar' | 'Activities';

/** What the sign-in and the PIN's welcome ask for. It lies open, so no secret may stand here. */
export class SignInSettings {
  databases?: string[];
  UserId?: string;
  DatabasePicked?: string;
  useIntegratedSecurity?: boolean;
  EmployeeName?: string;
  SearchLimit?: number;
}

/** The user's own: how to sign in again, what the back end's configuration says, and preferences. It lies under the PIN. */
export class UserSettings {
  DomainLogin?: DomainLogin;
  ConnInfoXML?: string;
  AuthInfo?: AuthInfo;
  CanUseWaad?: boolean;
  WAADTenant?: string;
  WAADClientID?: string;
  WAADServerClientID?: string;
  WAADServerClientSecret?: string;

  CFGLabels?: SystemLabel[];
  CFGFormat?: Record<string, string | number>[];
  CustomColumns?: CustomColumn[];
  CRMCustomSections?: { InfoCenterArea: string; SectionName: string }[];
  UserSettings?: DesignerRow[];
  /** One letter for each area: F full, A add and edit, M edit, R read; blank or absent is no access. */
  UserSecurity?: Partial<Record<Area, string>>;
  Employee?: string;
  EmployeeName?: string;
  DefaultCountry?: string;
  TabSettings?: { InfoCenterArea: string; TabID: string; Visible: string }[];
  MultiCurrencyEnabled?: string;
  FunctionalCurrencyCode?: string;
  IsPexra?: boolean;
  IsFelgan?: boolean;
  /** The CRM-only edition: a client is a company there, and there is no calendar. */
  IsTarvikCRM?: boolean;

  /** 2 puts last names first. */
  SortName?: number;

  // Nothing here goes by these. They are kept for other versions of the app and for its sister, the time app.
  DisplayInactiveRecords?: number | boolean;
  InactiveContacts?: string | boolean;
  DisplayNonWorkDays?: boolean;
  OpenIn?: number;
  NumberEntry?: number;
  SearchLimit?: number;
  AutoCopyTSOnSubmit?: boolean;
  RevisionAuditingMessageShown?: boolean;
}

/** What holds while the app runs. */
export interface SessionSettings extends SignInSettings, UserSettings {
  sessionID: string;
  pageSize: number;
  UsePin?: boolean;
  VersionInfo?: VersionInfo;
}

export const coreSettings = reactive<CoreSettings>({});
export const settings = reactive<SessionSettings>({ sessionID: '', pageSize: 25 });

/** The title of the start page, which is also the title of most message boxes. */
export const getAppTitle = () => document.title;
