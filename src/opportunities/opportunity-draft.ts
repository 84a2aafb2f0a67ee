import { confirm } from '../controls/messages';
import { readList } from '../data/back-end';
import { countDaysBetween } from '../data/dates';
import { type Opportunity, opportunityKind } from '../data/kinds/opportunities';
import type { EmployeeLookup } from '../data/kinds/staff';
import { isNew } from '../data/record';
import { startSaving } from '../data/save';
import { Draft } from '../fields/draft';
import { type TextKey, text } from '../localization/text';
import { requestNumber } from '../records/record-number';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { weighAgain } from './revenue';
import { isOwnedByOther, linkPicked, type Picked, type StaffRole } from './roles';

/** Where those are linked whom a field names. */
const lists = {
  ClientID: 'OpportunityClientAssoc',
  ContactID: 'OpportunityContactAssoc',
  Principal: 'OpportunityEMAssoc',
  ProjMgr: 'OpportunityEMAssoc',
  Supervisor: 'OpportunityEMAssoc',
} as const satisfies Record<keyof Picked, keyof Opportunity>;

const questions = {
  ClientID: 'crm.opportunities.msg.AssingOwnerClient',
  ContactID: 'crm.opportunities.msg.AssingOwnerContact',
} as const satisfies Record<string, TextKey>;

/**
 * A new opportunity has no links until the second step of its save. For those that are there without it: whom the user
 * has picked.
 */
const unlinked = new Map<string | null, Picked>();

/** An opportunity on its form. Whom the user picks there is linked when it is saved. */
export class OpportunityDraft extends Draft<Opportunity> {
  private readonly picked: Picked;

  constructor(opportunity: Opportunity) {
    super(requestNumber(opportunity, 'Opp', 'Opportunity'));
    this.picked = unlinked.get(opportunity.OpportunityID) ?? {};
    const { OpenDate, CloseDate } = opportunity;
    this.suggest('DaysOpen', `${countDaysBetween(OpenDate, CloseDate) || ''}`);
  }

  /** Old gateways keep no links. */
  protected override startSaving() {
    if (!isGatewayAtLeast('1.2')) return startSaving(weighAgain);
    const link = (opportunity: Opportunity) => linkPicked(weighAgain(opportunity), this.picked);
    const getLists = () => Object.keys(this.picked).map(name => lists[name as keyof Picked]);
    return startSaving(link, getLists);
  }

  override async save(edited: Opportunity) {
    const result = await super.save(edited);
    const { OpportunityID } = result.data;
    if (result.success) unlinked.delete(OpportunityID);
    else if (isNew(edited) && OpportunityID) unlinked.set(OpportunityID, this.picked);
    return result;
  }

  /**
   * Puts a client or contact into the fields. If somebody else owns the opportunity, the user says who will. Unless it is
   * known who does, nothing changes.
   */
  async pickPrimary(key: keyof typeof questions, values: Readonly<Record<string, string | null>>) {
    const hasLinks = isGatewayAtLeast('1.2') && !isNew(this.before);
    const rows = hasLinks ? await readList(opportunityKind, lists[key], this.before.OpportunityID!) : [];
    this.fill(values);
    const mustAsk = isOwnedByOther(rows, row => row[key] === values[key]);
    this.picked[key] = mustAsk ? await confirm(text(questions[key])) : undefined;
  }

  /** Puts one of us into the fields of a role. */
  pickEmployee(role: StaffRole, { Employee, LastFirst }: EmployeeLookup): void {
    this.fill({ [role]: Employee, [`em${role}`]: LastFirst });
    this.picked[role] = true;
  }
}
