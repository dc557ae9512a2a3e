/*
 * Builds a small panel with two tabs from text and checks that the tab variable, the visible page
 * and the button sizes agree. The selection is changed once by a click and once through the
 * variable, and Describe condenses the outcome into one line.
 */
using Tests.OfUi;
using UIDesigner;

namespace Tests.OfMenus;

public sealed class TabTests : UiTest
{
    /// <summary>
    /// The tab starts at 1, which is PlayButton, the second in the list and also the centre tab.
    /// </summary>
    private const string tabs = """
        asset Variables : GlobalVariableCollection  intVariables=[tab(1)]
        template Panel       sizeDelta=(300, 100)
          + MenuTabs         buttons=[StoreButton PlayButton]  centerTabButton=PlayButton  selectedTab=Variables.tab
                             onCenterTabSelectedChanged=Menu.OnCenterTabSelectedChanged
          Stage
            + Menu
          Store
            + MenuTab
          Play
            + MenuTab
          StoreButton        sizeDelta=(100, 50)
            + MenuTabButton  tab=Store  icon=Icon  selectedScale=(1.2, 1.1)
            Icon             sizeDelta=(40, 40)
          PlayButton         sizeDelta=(100, 50)
            + MenuTabButton  tab=Play
        """;

    [Test]
    public void SelectingATabShowsItsPageAndEnlargesItsButton()
    {
        var panel = Open(tabs, out var content);
        RunFrames();
        Assert.That(Describe(panel), Is.EqualTo("Play 100x50 40x40 stage"));
        Child(panel, "StoreButton").sceneObject.GetComponent<Button>()!.OnPointerClick(new());
        // The button grows by (1.2, 1.1) from 100x50 to 120x55. The icon grows by 1.1 both ways,
        // from 40x40 to 44x44, and so keeps its shape.
        Assert.That(Describe(panel), Is.EqualTo("Store 120x55 44x44"));
        content.Load<GlobalVariableCollection>("Variables")!.Set("tab", 1);
        Assert.That(Describe(panel), Is.EqualTo("Play 100x50 40x40 stage"));
    }

    private static string Describe(RectTransform panel)
    {
        var pages = new[] { "Store", "Play" }.Where(page => Child(panel, page).sceneObject.activeSelf);
        var button = Child(panel, "StoreButton").sizeDelta;
        var icon = Child(panel, "StoreButton/Icon").sizeDelta;
        // The suffix appears while Stage is active, which here goes with the centre tab.
        return FormattableString.Invariant($"{string.Join('+', pages)} {button.X:0}x{button.Y:0} {icon.X:0}x{icon.Y:0}")
            + (Child(panel, "Stage").sceneObject.activeSelf ? " stage" : "");
    }
}
