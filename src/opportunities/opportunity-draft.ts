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
import { isOwnedByOther, linkNamed, type Picked, type StaffRole } from './roles';

const primaries = {
  ClientID: { list: 'OpportunityClientAssoc', question: 'crm.opportunities.msg.AssingOwnerClient' },
  ContactID: { list: 'OpportunityContactAssoc', question: 'crm.opportunities.msg.AssingOwnerContact' },
} as const satisfies Record<string, { list: keyof Opportunity; question: TextKey }>;

/** An opportunity on its form. Whoever its fields name is linked when it is saved. */
export class OpportunityDraft extends Draft<Opportunity> {
  private readonly picked: Picked = {};

  constructor(opportunity: Opportunity) {
    super(requestNumber(opportunity, 'Opp', 'Opportunity'));
    const { OpenDate, CloseDate } = opportunity;
    this.suggest('DaysOpen', `${countDaysBetween(OpenDate, CloseDate) || ''}`);
  }

  /** Old gateways keep no links. */
  protected override startSaving() {
    const link = (opportunity: Opportunity) => linkNamed(opportunity, this.picked);
    return startSaving(isGatewayAtLeast('1.2') ? link : undefined);
  }

  /**
   * Puts a client or contact into the fields. If somebody else owns the opportunity, the user says who will. Unless it is
   * known who does, nothing changes.
   */
  async pickPrimary(key: keyof typeof primaries, values: Readonly<Record<string, string | null>>) {
    const { list, question } = primaries[key];
    const hasLinks = isGatewayAtLeast('1.2') && !isNew(this.before);
    const rows = hasLinks ? await readList(opportunityKind, list, this.before.OpportunityID!) : [];
    this.fill(values);
    const mustAsk = isOwnedByOther(rows, row => row[key] === values[key]);
    this.picked[key] = mustAsk ? await confirm(text(question)) : undefined;
  }

  /** Puts one of us into the fields of a role. */
  pickEmployee(role: StaffRole, { Employee, LastFirst }: EmployeeLookup): void {
    this.fill({ [role]: Employee, [`em${role}`]: LastFirst });
    this.picked[role] = true;
  }
}
