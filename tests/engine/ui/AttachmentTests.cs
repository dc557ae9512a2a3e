/*
 * Checks the components that tie variables of a collection to labels, images, canvases, buttons
 * and rows. Each test calls OpenPanel with sheet lines; it appends them to the shared variables,
 * opens the panel and fills the fields for the content and the menu, so neither may be used
 * earlier. Tests then set a variable, click or send an event and look at the component, in many
 * cases without another frame, because the change has to arrive at once. The tests about time
 * replace the clock and run frames after moving it.
 */
using UIDesigner;

namespace Tests.OfUi;

/// <summary>Small components that bind a variable to a button, an image or a label.</summary>
public sealed class AttachmentTests : UiTest
{
    /// <summary>
    /// A value in parentheses is the starting value. The empty last line is needed: OpenPanel
    /// appends "template Panel" directly, and without the line break it would end up on the line of
    /// Events.
    /// </summary>
    private const string variables = """
        asset Menu : GlobalVariableCollection
          boolVariables=[yes, no]  intVariables=[number(4), command(-1), rows]  floatVariables=[share(0.5)]
          stringVariables=[name]  dateTimeVariables=[end]  spriteVariables=[icon]  stringListVariables=[names]
        asset Events : EventListAsset events=[update, clicked]

        """;

    private Content _content = null!;
    private GlobalVariableCollection _menu = null!;

    /// <summary>
    /// A provider may be a variable or a literal number. Format strings that cannot be applied,
    /// such as "{1}" with one value, fall back to the plain value. Decimals are rounded and
    /// trailing zeros dropped, so 2.04 with one place gives "2". The names are Ben and Cem, so
    /// index 1 is Cem and index 7 gives an empty text.
    /// </summary>
    [TestCase("TextIntSetter intProvider=Menu.number", "4")]
    [TestCase("TextIntSetter intProvider=Menu.number formatString=\"[{0:n0}]\"", "[4]")]
    [TestCase("TextIntSetter intProvider=1234567 formatString=\"{0:n0}\"", "1\u00a0234\u00a0567")]
    [TestCase("TextIntSetter intProvider=Menu.number formatString=\"{1}\"", "4")]
    [TestCase("TextIntFractionSetter numerator=3 denominator=10", "3/10")]
    [TestCase("TextFloatSetter floatProvider=0.456 decimalPlaces=2", "0.46")]
    [TestCase("TextFloatSetter floatProvider=2.04 decimalPlaces=1", "2")]
    [TestCase("TextFloatSetter floatProvider=7.5", "8")]
    [TestCase("TextStringSetter value=Menu.name", "Ann")]
    [TestCase("TextStringSetter value=Menu.name formatString=\"{{0}} {\"", "Ann")]
    [TestCase("TextStringListSetter value=Menu.names[1]", "Cem")]
    [TestCase("TextStringListSetter value=Menu.names[7]", "")]
    public void LabelsShowValues(string component, string text) =>
        Assert.That(OpenPanel("+ Text\n  + " + component).GetComponent<Text>()!.text, Is.EqualTo(text));

    /// <summary>
    /// The fill is (value - min) / (max - min): 4 of 10 gives 0.4, and 4 between 2 and 4 gives 1.
    /// Equal bounds must give 0 instead of a division by zero.
    /// </summary>
    [TestCase("ImageFillAmountIntAttachment value=Menu.number maxValue=10", 0.4f)]
    [TestCase("ImageFillAmountIntAttachment value=Menu.number minValue=2 maxValue=4", 1)]
    [TestCase("ImageFillAmountIntAttachment value=Menu.number minValue=3 maxValue=3", 0)]
    [TestCase("ImageFillAmountFloatAttachment value=Menu.share maxValue=2", 0.25f)]
    public void BarsFillBetweenTheirBounds(string component, float fill) =>
        Assert.That(OpenPanel("+ Image\n  + " + component).GetComponent<Image>()!.fill, Is.EqualTo(fill));

    /// <summary>
    /// The number is an index into the colors, held within their range: 7 takes the last and -2 the
    /// first.
    /// </summary>
    [TestCase(1, "#00ff00")]
    [TestCase(7, "#0000ff")]
    [TestCase(-2, "#ff0000")]
    public void ANumberChoosesAColour(int number, string color)
    {
        var image = OpenPanel("+ Image\n  + GraphicColorSwitcherIntAttachment provider=Menu.number colors=[#ff0000, #00ff00, #0000ff]")
            .GetComponent<Image>()!;
        _menu.Set("number", number);
        Assert.That(((Color32)image.color).ToString(), Is.EqualTo(color));
    }

    [Test]
    public void AnUpdateEventReplacesChangeNotifications()
    {
        var image = OpenPanel(
                "+ Image\n  + GraphicColorSwitcherBoolAttachment provider=Menu.yes trueColor=#00ff00 falseColor=#ff0000 updateEvent=Events.update"
            )
            .GetComponent<Image>()!;
        _menu.Set("yes", true);
        // Still the untouched white: with an update event not even falseColor is applied on
        // opening.
        Assert.That(image.color, Is.EqualTo(Color.white));
        _content.Load<EventListAsset>("Events")!.events["update"]!.Send();
        Assert.That(image.color, Is.EqualTo(new Color(0, 1, 0)));
    }

    /// <summary>
    /// The command starts at -1, so -1 here means that the click wrote nothing. Without a condition
    /// the click always writes.
    /// </summary>
    [TestCase("", true, 3)]
    [TestCase("condition=Menu.yes", false, -1)]
    [TestCase("condition=Menu.yes", true, 3)]
    [TestCase("condition=Menu.yes inverseCondition=true", true, -1)]
    public void AClickWritesACommandWhileItsConditionHolds(string condition, bool yes, int command)
    {
        var button = OpenPanel("+ Button\n  + IntSetterButtonClickAttachment target=Menu.command value=3 " + condition)
            .GetComponent<Button>()!;
        _menu.Set("yes", yes);
        button.OnPointerClick(new());
        Assert.That(_menu.GetInt("command"), Is.EqualTo(command));
        // Destroys a button with its attachment and runs the frames after it, so that its teardown
        // is exercised as well; nothing is compared afterwards.
        SceneObject.Destroy(button.sceneObject);
        RunFrames();
    }

    [Test]
    public void AClickSendsEventsAndWritesValues()
    {
        // One click takes two ways: the first attachment sends Events.clicked, to which the second
        // reacts by writing the command, while the other two write directly. All of it must be
        // done when OnPointerClick returns, as no frame follows.
        var button = OpenPanel(
                """
                + Button
                  + ButtonClickEventAttachment         event=Events.clicked
                  + IntSetterEventAttachment           event=Events.clicked  target=Menu.command  value=3
                  + BoolSetterButtonClickAttachment    target=Menu.yes  value=true
                  + StringSetterButtonClickAttachment  target=Menu.name  value="Dan"
                """
            )
            .GetComponent<Button>()!;
        button.OnPointerClick(new());
        Assert.That((_menu.GetInt("command"), _menu.GetBool("yes"), _menu.GetString("name")), Is.EqualTo((3, true, "Dan")));
    }

    [Test]
    public void ImagesAndCanvasGroupsFollowTheirVariables()
    {
        var panel = OpenPanel(
            """
            + CanvasGroup
              + CanvasGroupAlphaSwitcherBoolAttachment  provider=Menu.yes  trueAlpha=0.75  falseAlpha=0.25
              + Image
              + ImageSpriteSetter                       value=Menu.icon
            """
        );
        var group = panel.GetComponent<CanvasGroup>()!;
        var image = panel.GetComponent<Image>()!;
        // Nothing has been set yet, so the variables count as false and null. The typed default
        // gives the tuple a null of type Sprite.
        Assert.That((group.alpha, image.sprite), Is.EqualTo((0.25f, default(Sprite))));
        var icon = new Sprite();
        _menu.Set("yes", true);
        _menu.Set("icon", icon);
        Assert.That((group.alpha, image.sprite), Is.EqualTo((0.75f, icon)));
    }

    [Test]
    public void AVariableShowsAndHidesObjects()
    {
        // The first attachment sits on the object that it hides, so it must go on hearing the
        // variable while that object is inactive. The second is inverted: the canvas is enabled as
        // long as "no" is false.
        var panel = OpenPanel("+ SetActiveAttachment value=Menu.yes\n  + Canvas\n  + SetCanvasActiveAttachment value=Menu.no inverse=true");
        Assert.That(panel.sceneObject.activeSelf, Is.False, "at the end of its first frame");
        _menu.Set("yes", true);
        Assert.That((panel.sceneObject.activeSelf, panel.GetComponent<Canvas>()!.enabled), Is.EqualTo((true, true)));
        _menu.Set("no", true);
        Assert.That(panel.GetComponent<Canvas>()!.enabled, Is.False);
    }

    [Test]
    public void AVariableSetsTheNumberOfRows()
    {
        // Each row gets its index in place and the value of number in extra, and its label shows
        // them as a fraction. With number at 4, three rows read 0/4, 1/4 and 2/4, and their widths
        // of 10 stretch the panel to 30.
        var panel = OpenPanel(
            """
            + LayoutGroup fit=true
              + ListElementObjectInstantiator count=Menu.rows objectReference=Row extraIndexProviders=[Menu.number]
            template Row sizeDelta=(10, 10)
              + LocalIntProvider place
              + LocalIntProvider extra
              + ListElement index=place extraIndices=[extra]
              + Text
              + TextIntFractionSetter numerator=place denominator=extra
            """
        );
        Assert.That(Rows(), Is.Empty);
        _menu.Set("rows", 3);
        // Kept to see what becomes of a row that is taken away: the variable is not assigned
        // again, so comparing equal to null at the end means that the row was destroyed.
        var second = panel.GetChild(1);
        Assert.That((Rows(), panel.rect.width), Is.EqualTo(("0/4 1/4 2/4", 30f)));
        _menu.Set("rows", -1);
        Assert.That(Rows(), Is.Empty, "a command that rests takes no row that is not there");
        RunFrames();
        // Changed while there are no rows; those made afterwards must start with the new 5.
        _menu.Set("number", 5);
        _menu.Set("rows", 2);
        Assert.That((Rows(), second == null), Is.EqualTo(("0/5 1/5", true)));

        string Rows()
        {
            var texts = new List<Text>();
            panel.GetComponentsBelow(texts);
            return string.Join(' ', texts.Select(text => text.text));
        }
    }

    [Test]
    public void ARowMayChangeTheNumberOfRows()
    {
        // The first row sets the count to two while the instantiator is still making five, so a
        // change arrives in the middle of its own loop. The later count has to win.
        var panel = OpenPanel(
            """
            + ListElementObjectInstantiator count=Menu.rows objectReference=Row
            template Row
              + ListElement
              + Greedy
            """
        );
        // Must come before the count is raised, since OnCreate of the first row already uses it.
        // The count is zero on opening, so no row exists until then.
        Greedy.menu = _menu;
        _menu.Set("rows", 5);
        RunFrames();
        Assert.That(panel.childCount, Is.EqualTo(2));
    }

    /// <summary>Sets the number of rows to two when it is created.</summary>
    public sealed class Greedy : Component
    {
        public static GlobalVariableCollection menu = null!;

        protected internal override void OnCreate() => menu.Set("rows", 2);
    }

    /// <summary>
    /// The precision selects the parts that are shown, not a total: 1:15 in SECONDS gives 15 and
    /// not 75. DAYS shows days, hours, minutes and seconds, and a time that has passed shows zeros.
    /// </summary>
    [TestCase("SECONDS", "0:01:15", "15")]
    [TestCase("DAYS", "2.03:04:05", "02:03:04:05")]
    [TestCase("HOURS", "-0:00:09", "00:00:00")]
    public void ACountdownShowsTheTimeLeft(string precision, string left, string text)
    {
        var now = new DateTime(2030, 1, 1);
        UtcClock.Follow(() => now);
        var label = OpenPanel($"+ Text\n  + TextCountdownSetter value=Menu.end precision={precision}").GetComponent<Text>()!;
        _menu.Set("end", now + TimeSpan.Parse(left));
        RunFrames();
        Assert.That(label.text, Is.EqualTo(text));
    }

    /// <summary>The price is a gem for each ten minutes left, and never negative.</summary>
    [Test]
    public void AChestGetsCheaperAsTimePasses()
    {
        // Part of a ten-minute step costs a whole gem. Before an end is set, the full three hours
        // cost 18. Then 61 minutes are left for 7 gems, 59 for 6, and one minute past the end for
        // 0.
        var now = new DateTime(2030, 1, 1);
        UtcClock.Follow(() => now);
        var label = OpenPanel("+ Text\n  + TextChestOpenGemCostSetter value=Menu.end hoursToUnlock=3").GetComponent<Text>()!;
        var prices = label.text;
        _menu.Set("end", now.AddMinutes(61));
        foreach (int minutes in (int[])[0, 2, 60])
        {
            // The clock's lambda captures this variable and not its value, so assigning it moves
            // the time.
            now = now.AddMinutes(minutes);
            RunFrames();
            prices += " " + label.text;
        }
        Assert.That(prices, Is.EqualTo("18 7 6 0"));
    }

    /// <summary>
    /// The first line is indented here; further lines must bring their own two spaces, and a line
    /// without any can begin another template.
    /// </summary>
    private RectTransform OpenPanel(string lines)
    {
        var panel = Open($"{variables}template Panel sizeDelta=(9, 9)\n  {lines}", out _content);
        _menu = _content.Load<GlobalVariableCollection>("Menu")!;
        // Set after opening, so labels bound to these variables get their texts through a change.
        // The frames that follow let components act that do so only at the end of a frame.
        _menu.Set("name", "Ann");
        _menu.UpdateList("names", (string[])["Ben", "Cem"]);
        RunFrames();
        return panel;
    }
}
