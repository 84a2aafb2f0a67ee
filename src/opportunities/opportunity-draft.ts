import { create, read, type SaveResult, update } from '../data/back-end';
import { calculateDifference } from '../data/dates';
import type { Opportunity } from '../data/kinds/opportunities';
import { opportunityContactKind, opportunityEmployeeKind } from '../data/kinds/opportunity-links';
import { getOpportunityClientAssocRecordsById } from '../data/look-ups';
import { change, changeColumns, isNew, settle } from '../data/record';
import { Draft } from '../fields/draft';
import { getNumberField } from '../records/record-number';
import { showVersion1200Features } from '../shell/feature-gates';

/** The lists of those who have to do with an opportunity. */
type Links = Pick<Opportunity, 'OpportunityClientAssoc' | 'OpportunityContactAssoc' | 'OpportunityEMAssoc'>;

const noLinks: Links = { OpportunityClientAssoc: [], OpportunityContactAssoc: [], OpportunityEMAssoc: [] };

const loadLinks: { [List in keyof Links]: (id: string | null) => Promise<Links[List]> } = {
  OpportunityClientAssoc: id => getOpportunityClientAssocRecordsById(null, id),
  OpportunityContactAssoc: id =>
    read(
      opportunityContactKind,
      showVersion1200Features() ? 'GetContactsFromOpportunityPaged' : 'GetContactsFromOpportunity',
      { id },
    ),
  OpportunityEMAssoc: id => read(opportunityEmployeeKind, 'GetEmployeesFromOpportunity', { id }),
};

/** An opportunity on its form, with the clients, the contacts and the team that its fields name. */
export class OpportunityDraft extends Draft<Opportunity> {
  private links: Partial<Links> = {};

  constructor(opportunity: Opportunity) {
    super(opportunity);
    this.get('Opportunity').value ||= getNumberField('Opp').initial;
    const { OpenDate, CloseDate } = opportunity;
    this.get('DaysOpen').value = `${calculateDifference(OpenDate, CloseDate) || ''}`;
  }

  /**
   * Puts somebody into the fields, and changes the list that goes with them. What the back end has of it is read when that
   * is first needed, so nobody is lost or comes in twice. Without it nothing changes: the fields would say one thing, and
   * the list another.
   */
  async appoint<List extends keyof Links>(
    values: Readonly<Record<string, string | null>>,
    list: List,
    edit: (rows: Links[List]) => Links[List] | Promise<Links[List]>,
  ): Promise<void> {
    // Old gateways keep no lists.
    if (!showVersion1200Features()) return this.fill(values);
    if (!this.links[list] && !isNew(this.before)) {
      const rows = await loadLinks[list](this.before.OpportunityID);
      this.before = settle(change(this.before, { [list]: rows }));
    }
    this.fill(values);
    const rows = await edit(this.links[list] ?? this.before[list]);
    this.links = { ...this.links, [list]: rows };
  }

  override read(): Opportunity {
    return change(super.read(), this.links);
  }

  /** The back end gives a new opportunity its key, which those need who are linked to it: they are saved after it. */
  override async save(edited: Opportunity): Promise<SaveResult<Opportunity>> {
    if (!isNew(edited)) return super.save(edited);
    const created = await create(change(edited, noLinks));
    if (!created.success) return created;
    this.before = created.data;
    this.nameOpportunity(created.data.OpportunityID);
    if (Object.values(this.links).every(rows => rows.length === 0)) return created;
    const linked = await update(change(created.data, this.links));
    return { ...linked, message: [created.message, linked.message].filter(Boolean).join('\n') };
  }

  private nameOpportunity(OpportunityID: string | null): void {
    const name = <Row extends Links[keyof Links][number]>(rows: readonly Row[] = []) =>
      rows.map(row => changeColumns(row, { OpportunityID }));
    this.links = {
      OpportunityClientAssoc: name(this.links.OpportunityClientAssoc),
      OpportunityContactAssoc: name(this.links.OpportunityContactAssoc),
      OpportunityEMAssoc: name(this.links.OpportunityEMAssoc),
    };
  }
}
