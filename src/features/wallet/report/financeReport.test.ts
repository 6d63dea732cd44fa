/*
 * Tests how the report's choices become a server query and how the pages of a long report are
 * joined. The query tests call `buildReportQuery` with a fixed moment. The paging tests replace
 * `API.financeReport` with a fake that answers by offset or in order, and compare the joined rows
 * or the error.
 */
import { API } from "../../../services/api";
import { buildReportQuery, initialReportChoices, type FinanceReportQuery } from "./financeReport";
import { fetchWholeReport } from "./reportCalls";

/**
 * Half past midnight in Yemen is still 21:30 on 9 March in UTC. Days taken from UTC would end the
 * period a day early, and the expectations below would fail.
 */
const today = new Date("2025-03-10T00:30+03:00");
const choices = initialReportChoices(today);

describe("the report's query", () => {
  it("asks for Yemen's calendar days and names only the filters that are set", () => {
    expect(buildReportQuery(choices, 80, today)).toEqual({
      from: "2025-02-09",
      to: "2025-03-10",
      limit: 80,
      offset: 0,
    });
    // The typed number has spaces, a country code and Arabic digits. Its search form is all
    // digits, so 771234 is sent instead of the typed text.
    const narrowed = { ...choices, period: "today", status: "pending", search: " +967 ٧٧١ 234 " };
    expect(buildReportQuery(narrowed, 80, today)).toMatchObject({
      from: "2025-03-10",
      to: "2025-03-10",
      status: "pending",
      search: "771234",
    });
  });

  // A single day is a valid period, and spaces and Arabic digits are accepted. A reversed period
  // and a day without leading zeros give null.
  it.each([
    ["2025-03-01", " 2025-03-01 ", ["2025-03-01", "2025-03-01"]],
    ["٢٠٢٥-٠٣-٠١", "2025-03-02", ["2025-03-01", "2025-03-02"]],
    ["2025-03-02", "2025-03-01", null],
    ["2025-3-1", "2025-03-01", null],
  ])("reads the custom period %s to %s as %j", (customFrom, customTo, days) => {
    const query = buildReportQuery({ ...choices, period: "custom", customFrom, customTo }, 80, today);
    expect(query && [query.from, query.to]).toEqual(days);
  });
});

describe("the whole report", () => {
  const query: FinanceReportQuery = { from: "2025-03-01", to: "2025-03-10", limit: 300, offset: 0 };

  // With 650 rows the offsets 0, 300 and 600 are needed. With a count of 900 the second page has
  // only 120 rows, fewer than the 300 of a full page, so the loop ends at 420. Without a count the
  // first page's 300 rows are the total.
  it.each([
    ["all pages", 650, [300, 300, 50], [0, 300, 600]],
    ["pages up to a short one", 900, [300, 120], [0, 300]],
    ["one page when the server does not count", undefined, [300], [0]],
  ])("contains %s", async (_, count, pages, offsets) => {
    const asked: number[] = [];
    jest.spyOn(API, "financeReport").mockImplementation(async (page) => {
      // The offset is noted before the reply is built, so `asked.length - 1` is the index of the
      // current page.
      asked.push((page as FinanceReportQuery).offset);
      return {
        success: true,
        summary: { count },
        items: Array(pages[asked.length - 1]).fill({ title: "x" }),
      };
    });
    const { items } = await fetchWholeReport(query);
    expect(items).toHaveLength(pages.reduce((sum, rows) => sum + rows, 0));
    expect(asked).toEqual(offsets);
  });

  it("has each operation once if another is made during the export", async () => {
    const rows = Array.from({ length: 600 }, (_, index) => ({ uid: `op-${index}` }));
    const before = [...rows];
    jest.spyOn(API, "financeReport").mockImplementation(async (page) => {
      const { offset, limit } = page as FinanceReportQuery;
      const reply = {
        success: true,
        summary: { count: rows.length },
        items: rows.slice(offset, offset + limit),
      };
      // The new operation comes after the first page has been cut, and moves the rest down by one.
      // Offset 300 then starts with op-299 again, which must be dropped, and op-599 arrives only
      // at offset 600.
      if (!offset) rows.unshift({ uid: "new" });
      return reply;
    });
    expect((await fetchWholeReport(query)).items).toEqual(before);
  });

  // The count of 2 with one row received forces a second request. Its refusal must reject the
  // whole report instead of returning the part already read.
  it("fails if a later page fails", async () => {
    jest
      .spyOn(API, "financeReport")
      .mockResolvedValueOnce({ success: true, summary: { count: 2 }, items: [{ title: "x" }] })
      .mockResolvedValueOnce({ success: false });
    await expect(fetchWholeReport(query)).rejects.toThrow("تعذر استكمال التقرير.");
  });
});
