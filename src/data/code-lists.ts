import { isGatewayAtLeast } from '../shell/feature-gates';
import { settings } from '../shell/settings';
import { readRows } from './back-end';
import type { Method, Parameters } from './parameters';

type Text = string | null;

interface Coded {
  Code: Text;
  Description: Text;
  Seq?: number;
}

/** The back end's lists of choices, by the services that send them, with the columns that each list has. */
export interface CodeLists {
  GetActivityType: { Code: Text; ActivityType: Text; Seq: number; OutlookType: 'Task' | 'Calendar' | null };
  GetClientRelationship: { Code: Text; CurrentStatus: Text; Seq: number };
  GetClientRole: Coded;
  GetClientType: Coded;
  GetContactRole: Coded;
  GetContactTitles: { Code: Text; Title: Text; Seq: number };
  GetCountries: {
    ISOCountryCode: Text;
    Country: Text;
    DisplayState: Text;
    AddressFormat: number;
    seq: number;
  };
  GetCurrencyConfig: { code: Text; CurrencySymbol: Text; DecimalPlaces: Text };
  GetEmployeeRelationship: Coded;
  GetEmployeeRole: Coded;
  GetOpportunityProbability: { Probability: number; Description: Text; Seq: number };
  GetOpportunitySource: Coded;
  GetOpportunityStage: Coded;
  GetOpportunityStatus: Coded;
  GetOpportunityType: Coded;
  GetStates: { Code: Text; Description: Text; Seq: number; ISOCountryCode: Text };
}

const byDescription = (a: Coded, b: Coded) => (a.Description ?? '').localeCompare(b.Description ?? '');

const withNoRole = (Code: string) => (roles: Coded[]) =>
  [{ Code, Description: '' }, ...roles].sort(byDescription);

/** Lists that are not just as they come: from some one may also choose nothing. */
const completions: { [List in keyof CodeLists]?: (rows: CodeLists[List][]) => CodeLists[List][] } = {
  GetActivityType: rows => rows.sort((a, b) => a.Seq - b.Seq),
  GetEmployeeRole: withNoRole(' '),
  GetClientRole: withNoRole(''),
  GetContactRole: withNoRole(''),
  GetEmployeeRelationship: withNoRole(''),
  GetCurrencyConfig: rows =>
    rows.length === 0 ? [] : [{ code: '', CurrencySymbol: '', DecimalPlaces: '' }, ...rows],
};

/** Some lists are asked for as if they were searched. All of them comes, whatever the words. */
const searches: { [List in keyof CodeLists]?: Parameters } = {
  GetStates: { filter: 'searchValue', page: 1 },
  GetContactTitles: { filter: '', page: 1 },
};

const lists = new Map<string, Promise<unknown>>();

/** A list of choices. Each is asked for once in a run; one that failed to come, or came empty, at the next need again. */
export function getCodeList<List extends keyof CodeLists>(
  list: List,
  country?: string,
): Promise<CodeLists[List][]> {
  if (list === 'GetEmployeeRelationship' && !isGatewayAtLeast('1.2')) return Promise.resolve([]);
  const key = `${list} ${country ?? ''}`;
  let rows = lists.get(key) as Promise<CodeLists[List][]> | undefined;
  if (!rows) {
    const parameters = country ? { ISOCountryCode: country, ...searches.GetStates } : searches[list];
    rows = readRows<CodeLists[List]>(list satisfies Method, parameters).then(found => {
      if (found.length === 0) lists.delete(key);
      return completions[list]?.(found) ?? found;
    });
    rows.catch(() => lists.delete(key));
    lists.set(key, rows);
  }
  return rows;
}

/** The choices of an activity's subject; the CRM-only edition keeps those of milestones apart. */
export const getActivitySubjects = (isMilestone: boolean) =>
  readRows<{ Subject: string; Seq: number }>('GetActivitySubjects', {
    milestoneOnly: settings.IsTarvikCRM ? (isMilestone ? 'Y' : 'N') : '',
    searchType: 'ALL',
    filter: '',
  });
