import { readList } from '../data/back-end';
import { calculateDifference } from '../data/dates';
import { type Opportunity, opportunityKind } from '../data/kinds/opportunities';
import { change, isNew, withRows } from '../data/record';
import { Draft } from '../fields/draft';
import { requestNumber } from '../records/record-number';
import { showVersion1200Features } from '../shell/feature-gates';
import { linkNamed } from './roles';

/** The lists of those who have to do with an opportunity. */
type Links = Pick<Opportunity, 'OpportunityClientAssoc' | 'OpportunityContactAssoc' | 'OpportunityEMAssoc'>;

/** An opportunity on its form, with the clients, the contacts and the team that its fields name. */
export class OpportunityDraft extends Draft<Opportunity> {
  private links: Partial<Links> = {};

  constructor(opportunity: Opportunity) {
    super(requestNumber(opportunity, 'Opp', 'Opportunity'));
    const { OpenDate, CloseDate } = opportunity;
    this.suggest('DaysOpen', `${calculateDifference(OpenDate, CloseDate) || ''}`);
  }

  /**
   * Puts somebody into the fields, and changes the list that goes with them. What the back end has of it is read when that
   * is first needed. Without it nothing changes: the fields would say one thing, and the list another. A new opportunity
   * needs no more than the fields: whoever they name in the end is linked when it is saved.
   */
  async appoint<List extends keyof Links>(
    values: Readonly<Record<string, string | null>>,
    list: List,
    edit: (rows: Links[List]) => Links[List] | Promise<Links[List]>,
  ): Promise<void> {
    // Old gateways keep no lists.
    if (isNew(this.before) || !showVersion1200Features()) return this.fill(values);
    if (!this.links[list]) {
      const rows = await readList(opportunityKind, list, this.before.OpportunityID!);
      this.before = withRows(this.before, list, rows);
    }
    this.fill(values);
    const rows = await edit(this.links[list] ?? this.before[list]);
    this.links = { ...this.links, [list]: rows };
  }

  override read(): Opportunity {
    return change(super.read(), this.links);
  }

  protected override finish(opportunity: Opportunity): Opportunity {
    return showVersion1200Features() ? linkNamed(opportunity) : opportunity;
  }
}
