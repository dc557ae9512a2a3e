/*
 * Checks lists that make a row for each item, the layout of copies in a column or row, and scroll
 * views that come to rest at a page or item. NameList and NameRow are a small list with a filter
 * and rows of unequal height. The scrolling tests drive a view by pointer events, a velocity or
 * the wheel and then run enough frames for the movement to end. Rows and CheckCopies turn
 * positions into text, so that one comparison covers order and place.
 */
using System.Numerics;
using Game.UI;

namespace Tests.OfUi;

public sealed class NameList : ScrollList<string>
{
    /// <summary>
    /// A plain field: changing it does not touch the rows, so Refresh has to be called afterwards.
    /// </summary>
    public string hidden = "";

    /// <summary>
    /// Counts with the same test that decides on each entry, so that the number of rows and the
    /// filter agree.
    /// </summary>
    protected override int GetTargetElementCount() => items!.Count(ShouldCreateEntryForElement);

    protected override bool ShouldCreateEntryForElement(string item) => item != hidden;
}

public sealed class NameRow : ScrollListElement<string>
{
    public override void Refresh(int listIndex)
    {
        base.Refresh(listIndex);
        GetComponent<Text>()!.text = item;
        // Wren is taller than the others, so the place of a row depends on the real heights above
        // it and not on its index times a fixed height.
        transform.sizeDelta = new(100, item == "Wren" ? 60 : 40);
    }
}

public sealed class ListTests : UiTest
{
    [Test]
    public void AListShowsARowForEachItem()
    {
        var list = Open(
                """
                template Panel sizeDelta=(100, 200)
                  + ScrollView content=Rows vertical=true
                  + NameList listElementTemplate=Row
                  Rows anchorMin=(0, 1) anchorMax=(1, 1) pivot=(0.5, 1) sizeDelta=(0, 0)
                template Row sizeDelta=(100, 40) anchor=(0.5, 1)
                  + Text
                  + NameRow
                """
            )
            .GetComponent<NameList>()!;
        List<string> names = ["Hazel", "Wren", "Moth"];
        list.items = names;
        // The numbers are row centres measured from the top: 40 / 2 = 20, then 40 + 60 / 2 = 70,
        // then 100 + 40 / 2 = 120. The content is as high as all three together, 140.
        Assert.That(Rows(list), Is.EqualTo(new[] { "Hazel -20", "Wren -70", "Moth -120" }));
        Assert.That(list.GetComponent<ScrollView>()!.content.rect.height, Is.EqualTo(140));

        names.Remove("Hazel");
        // Assigning the same list object rebuilds nothing, even though its contents have changed;
        // the rows follow only on Refresh.
        list.items = names;
        Assert.That(Rows(list), Has.Length.EqualTo(3), "the same list is not looked at again");
        list.Refresh();
        Assert.That(Rows(list), Is.EqualTo(new[] { "Wren -30", "Moth -80" }));
        list.hidden = "Wren";
        list.Refresh();
        Assert.That(Rows(list), Is.EqualTo(new[] { "Moth -20" }));
        list.items = null;
        Assert.That(Rows(list), Is.Empty);
    }

    /// <summary>
    /// A copy keeps its 50 units until the column is full, then shrinks: ten copies in 300 units
    /// get 30 each. The pivot sets where the column sits around the origin: at 0.5, four copies
    /// span 200, so the first centre is at 100 - 25 = 75. With 1 the column runs down from 0, and
    /// with 0 it ends there.
    /// </summary>
    [TestCase(0.5f, 4, "75 25 -25 -75", 50)]
    [TestCase(0.5f, 10, "135 105 75 45 15 -15 -45 -75 -105 -135", 30)]
    [TestCase(1f, 2, "0 -50", 50)]
    [TestCase(0f, 2, "50 0", 50)]
    public void CopiesAreLaidOutInAColumn(float pivot, int count, string places, float size) =>
        CheckCopies(LayoutHelper.LayoutElementsInParentVertical, new(0.5f, pivot), count, places, new(300, size), place => place.Y);

    /// <summary>
    /// As in the column, but along X with growing places: pivot 0 starts at 0 and pivot 1 ends
    /// there.
    /// </summary>
    [TestCase(0.5f, 2, "-25 25", 50)]
    [TestCase(0f, 3, "0 50 100", 50)]
    [TestCase(1f, 2, "-50 0", 50)]
    public void CopiesAreLaidOutInARow(float pivot, int count, string places, float size) =>
        CheckCopies(LayoutHelper.LayoutElementsInParentHorizontal, new(pivot, 0.5f), count, places, new(size, 300), place => place.X);

    /// <summary>Three pages, 100 units apart.</summary>
    private const string pages = """
        template Panel sizeDelta=(300, 100)
          + Image
          + ScrollRectSnap content=Pages
          Pages
            A anchoredPosition=(-100, 0)
            B
            C anchoredPosition=(100, 0)
        """;

    /// <summary>
    /// Pages are 100 apart, so the border to the next one is at 50: a pull of 40 falls back to the
    /// middle page, while 60 reaches the first and -60 the last.
    /// </summary>
    [TestCase(0, 1)]
    [TestCase(40, 1)]
    [TestCase(60, 0)]
    [TestCase(-60, 2)]
    public void AScrollViewSnapsToTheNearestPage(int pull, int page)
    {
        var view = Open(pages).GetComponent<ScrollRectSnap>()!;
        Assert.That(view.GetNearestTransformToCenter(), Is.SameAs(view.content.GetChild(1)));
        var pointer = new PointerEvent { position = new(640, 360) };
        view.OnBeginDrag(pointer);
        pointer.position += new Vector2(pull, 0);
        view.OnDrag(pointer);
        RunFrames(60); // holds still, so that the release has no velocity
        view.OnEndDrag(pointer);
        RunFrames(600);
        // The content moves against the page: page 0 lies at -100, so the content must stand at
        // 100 to centre it, at 0 for page 1 and at -100 for page 2.
        Assert.That(view.content.localPosition.X, Is.EqualTo(100 - page * 100).Within(0.01));
    }

    [Test]
    public void AFlingSnapsToTheNextPage()
    {
        var view = Open(pages).GetComponent<ScrollRectSnap>()!;
        var pointer = new PointerEvent { position = new(640, 360) };
        view.OnBeginDrag(pointer);
        // Set between the start and the end of the drag, so that the release finds it. The pointer
        // itself does not move, which leaves this velocity as the only reason to change the page.
        view.velocity = new(20, 0);
        view.OnEndDrag(pointer);
        RunFrames(600);
        Assert.That(
            view.content.localPosition.X,
            Is.EqualTo(100).Within(0.01),
            "although it would have come to rest nearer to where it began"
        );
    }

    /// <summary>
    /// The row of 600 in a view of 300 can scroll by 300. Items begin at 0, 200 and 400, so one
    /// notch falls back to 0 and three come to rest at 200. The last start is out of reach, so nine
    /// notches stop at the end, 300.
    /// </summary>
    [TestCase(-1, 0)]
    [TestCase(-3, 200)]
    [TestCase(-9, 300, Description = "the end of the row")]
    public void ALongRowComesToRestAtAWholeItem(int notches, int offset)
    {
        var view = Open(
                """
                template Panel                  sizeDelta=(300, 100)
                  + ScrollView content=Row
                  + ScrollPager view=ScrollView bar=Bar handle=Bar margin=0
                  Row                           anchor=(0, 0.5) pivot=(0, 0.5) sizeDelta=(600, 100)
                    One   : Item                anchoredPosition=(100, 0)
                    Two   : Item                anchoredPosition=(300, 0)
                    Three : Item                anchoredPosition=(500, 0)
                  Bar                           sizeDelta=(9, 9)
                template Item                   anchor=(0, 0.5) sizeDelta=(200, 100)
                  + ScrollStop
                """
            )
            .GetComponent<ScrollView>()!;
        view.OnScroll(new() { scroll = new(0, notches) });
        RunFrames(60);
        // The normalized position runs from 0 to 1 over the 300 units of scroll range, so the
        // product is the offset in units.
        Assert.That(view.horizontalNormalizedPosition * 300, Is.EqualTo(offset).Within(0.01));
    }

    /// <summary>
    /// Gives panel and card the same pivot, lays out the copies and compares their places along one
    /// axis, in the order in which they were returned. The size is compared for the first copy
    /// only.
    /// </summary>
    private static void CheckCopies(
        Func<Image, RectTransform, int, bool, Image[]> layout,
        Vector2 pivot,
        int count,
        string places,
        Vector2 size,
        Func<Vector3, float> axis
    )
    {
        var panel = Open("template Panel sizeDelta=(300, 300)\n  Card sizeDelta=(50, 50)\n    + Image");
        var card = Child(panel, "Card");
        panel.pivot = pivot;
        card.pivot = pivot;
        var copies = layout(card.GetComponent<Image>()!, panel, count, false);
        Assert.That(string.Join(' ', copies.Select(copy => axis(copy.transform.localPosition))), Is.EqualTo(places));
        Assert.That(copies[0].rectTransform.sizeDelta, Is.EqualTo(size));
    }

    private static string[] Rows(NameList list)
    {
        var rows = new List<NameRow>();
        list.GetComponentsBelow(rows);
        // Inactive rows are skipped, so a row that is merely switched off counts as gone.
        return [.. rows.Where(row => row.isActive).Select(row => $"{row.GetComponent<Text>()!.text} {row.transform.anchoredPosition.Y}")];
    }
}
