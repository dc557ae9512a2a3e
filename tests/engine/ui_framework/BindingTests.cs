/*
 * Checks the binding between variables and events declared in sheets and the components that refer
 * to them by name. Reader binds to the collections of the shared sheet and writes what it hears
 * into told; the tests change variables and compare that record. Binding can notify too, so tests
 * that look at changes clear told after opening a template. Later tests cover wrong names reported
 * on load, the reload of a changed sheet and writing a sheet back.
 */
using UIDesigner;

namespace Tests.OfUi;

/// <summary>Data binding between the game and its screens.</summary>
public sealed class BindingTests : EngineTest
{
    /// <summary>Binds to a number, a text and an event, and records each notification.</summary>
    public sealed class Reader : Component
    {
        public IntProviderReference number = new();
        public StringVariableReference text = new();
        public EventReference asked = new();
        public string told = "";

        protected internal override void OnCreate()
        {
            told = "";
            // execute: true calls the listener on binding, so a Reader with a fixed number still
            // tells its value once. An unlinked reference tells nothing.
            number.AddValueChangedListener(HearNumber, execute: true);
            text.AddValueChangeListener(HearText, execute: false);
        }

        protected internal override void OnRemove()
        {
            number.RemoveValueChangedListener(HearNumber);
            text.RemoveValueChangeListener(HearText);
        }

        private void HearNumber() => told += number.value + " ";

        private void HearText() => told += (text.value ?? "-") + " ";
    }

    /// <summary>
    /// Brackets hold a start value, as in stars(3), or the type of the records, as in
    /// friends(Friend). The blank line at the end lets a test append its own templates.
    /// </summary>
    private const string variables = """
        asset Friend : CustomObject
          stringVariables=[name]  intVariables=[stars(3)]
        asset Social : GlobalVariableCollection
          intVariables=[coins, openChest(-1)]  boolVariables=[online(true)]  stringListVariables=[news]  intListVariables=[levels]
          customObjectListVariables=[friends(Friend)]  customObjectVariables=[best(Friend)]
        asset SocialEvents : EventListAsset
          events=[invite, leave]

        """;

    /// <summary>
    /// place holds the row's index, friend looks up the record at that index, and the Reader on the
    /// child finds friend by name on its parent.
    /// </summary>
    private const string row = """
        template Row
          + LocalIntProvider place
          + CustomObjectListVariableCollectionProvider friend  variableReference=Social.friends[place]
          Name
            + Reader    text=friend.name  number=friend.stars

        """;

    private static Content Read(string sheet) => TestSheets.ReadCorrect(variables + sheet);

    private static Reader Open(Content content, string template) =>
        SceneObject.Copy(content.Load<Transform>(template)!).GetComponent<Reader>()!;

    [Test]
    public void VariablesNotifyOnlyOnChange()
    {
        var social = Read("").Load<GlobalVariableCollection>("Social")!;
        Assert.That(
            (social.GetInt("openChest"), social.GetBool("online"), social.GetInt("nothing"), social.GetString("nothing")),
            Is.EqualTo((-1, true, 0, ""))
        );
        var told = "";
        social.intVariables["openChest"]!.AddValueChangeListener(
            () =>
            {
                told += social.GetInt("openChest") + " ";
                if (social.GetInt("openChest") >= 0)
                    social.Set("openChest", -1);
            },
            execute: false
        );
        // Setting the value it already has is silent. Setting 2 notifies, and the listener sets -1
        // from within, which notifies once more; the value is then below 0, so it ends. A name
        // that does not exist is ignored.
        social.Set("openChest", -1);
        social.Set("openChest", 2);
        social.Set("nothing", 2);
        Assert.That(told, Is.EqualTo("2 -1 "));
    }

    [Test]
    public void UpdatingAListReusesItsVariables()
    {
        var social = Read("").Load<GlobalVariableCollection>("Social")!;
        var friends = social.customObjectListVariables["friends"]!;
        var told = "";
        friends.AddValueChangeListener(() => told += friends.count + " ", execute: false);
        Update("Ann", "Ben");
        var ann = friends[0]!.value!;
        ann.Set("stars", 7);
        // Records are reused by index: the first is renamed from Ann to Ada and keeps its 7 stars,
        // since the update sets the name alone. The fourth is new and starts with the 3 stars of
        // its type.
        Update("Ada", "Bea", "Cem", "Dan");
        Assert.That(
            (friends[0]!.value, ann.GetString("name"), ann.GetInt("stars"), friends[3]!.value!.GetInt("stars")),
            Is.EqualTo((ann, "Ada", 7, 3))
        );
        Update();
        // A negative count leaves the empty list as it is and tells nothing. The record taken out
        // compares equal to null, and an index past the end gives null.
        friends.UpdateValueCount(-1);
        Assert.That((told, ann == null, friends[0]), Is.EqualTo(("2 4 0 ", true, default(CustomObjectVariable))));

        void Update(params string[] names) => social.UpdateList("friends", names, static (name, friend) => friend.Set("name", name));
    }

    [Test]
    public void AListenerMayUpdateTheListThatChanges()
    {
        var social = Read("").Load<GlobalVariableCollection>("Social")!;
        var levels = social.intListVariables["levels"]!;
        social.UpdateList("levels", [1, 2, 3]);
        levels[0]!.AddValueChangeListener(
            () =>
            {
                if (levels[0]!.value == 4)
                    social.UpdateList("levels", [9]);
            },
            execute: false
        );
        // Writing 4 to the first variable runs the listener, which puts [9] in the list while this
        // update is still under way. The outer update must then give up: going on could write 5
        // and 6 or bring the count back to 3.
        social.UpdateList("levels", [4, 5, 6]);
        Assert.That((levels.count, levels[0]!.value), Is.EqualTo((1, 9)), "the newest values stay");
    }

    [Test]
    public void ComponentsBindToTheVariablesNamedInTheirSheet()
    {
        var content = Read(
            """
            template Panel
              + Reader    number=Social.coins
            template News
              + Reader    number=Social.news.count
            template Second
              + Reader    number=Social.levels[1]
            template Fixed
              + Reader    number=5
            template Unlinked
              + Reader
            """
        );
        var social = content.Load<GlobalVariableCollection>("Social")!;
        var panel = Open(content, "Panel");
        var news = Open(content, "News");
        var second = Open(content, "Second");
        panel.told = news.told = second.told = "";
        social.Set("coins", 4);
        // The reference writes through to Social.coins, and the Reader hears its own change.
        panel.number.SetValue(6);
        social.UpdateList("news", ["a", "b"]);
        // The second element is still missing, so its number stays 0 and nothing is told. The next
        // update makes it 8, and the last one changes just the first element.
        social.UpdateList("levels", [1]);
        social.UpdateList("levels", [1, 8]);
        social.UpdateList("levels", [2, 8]);
        Assert.That((panel.told, news.told, second.told), Is.EqualTo(("4 6 ", "2 ", "8 ")));
        Assert.That((Open(content, "Fixed").told, Open(content, "Unlinked").told), Is.EqualTo(("5 ", "")));
    }

    [Test]
    public void AListRowBindsToTheRecordAtItsIndex()
    {
        var content = Read(row);
        var social = content.Load<GlobalVariableCollection>("Social")!;
        Update("Ann", "Ben");
        var copy = SceneObject.Copy(content.Load<LocalIntProvider>("Row")!);
        var listener = copy.transform.GetChild(0).GetComponent<Reader>()!;
        Assert.That(listener.text.value, Is.EqualTo("Ann"));
        listener.told = "";
        // Moving the row to another index binds it to another record and lets go of the one
        // before.
        copy.SetValue(1);
        Assert.That(listener.text.value, Is.EqualTo("Ben"));
        Assert.That(listener.told, Does.Contain("Ben "));

        listener.told = "";
        Update("Amy", "Ben");
        Assert.That(listener.told, Is.Empty, "nothing new for this row, but for the one it was before");
        Update("Amy", "Bea");
        Assert.That(listener.told, Is.EqualTo("Bea "));
        listener.told = "";
        // The list is now too short for the row's index: text falls to null and number to 0. The
        // next update brings a second record back, and the row has to find it without its index
        // being set again.
        Update("Amy");
        Assert.That((listener.text.value, listener.number.value), Is.EqualTo((default(string), 0)));
        Assert.That(listener.told, Does.Contain("- ").And.Contain("0 "), "the record is gone");
        Update("Ann", "Cem");
        Assert.That(listener.text.value, Is.EqualTo("Cem"));

        void Update(params string[] names) => social.UpdateList("friends", names, static (name, friend) => friend.Set("name", name));
    }

    [Test]
    public void ABindingFollowsItsIndexVariable()
    {
        var content = Read("template Panel\n  + LocalIntProvider place\n  + Reader  number=Social.levels[place]");
        var social = content.Load<GlobalVariableCollection>("Social")!;
        social.UpdateList("levels", [1, 2, 3]);
        var panel = Open(content, "Panel");
        var place = panel.GetComponent<LocalIntProvider>()!;
        panel.told = "";
        // The index moves to the 3; the update keeps a 3 there and is silent; index 5 is past the
        // end and gives 0, until the last update puts a 6 there.
        place.SetValue(2);
        social.UpdateList("levels", [7, 8, 3]);
        place.SetValue(5);
        social.UpdateList("levels", [7, 8, 3, 4, 5, 6]);
        Assert.That(panel.told, Is.EqualTo("3 0 6 "));
    }

    [Test]
    public void DestroyedListenersAreNotCalled()
    {
        var content = Read(row + "template Panel\n  + Reader  number=Social.coins");
        var social = content.Load<GlobalVariableCollection>("Social")!;
        social.UpdateList("friends", ["Ann"], static (name, friend) => friend.Set("name", name));
        var panel = Open(content, "Panel");
        var listener = SceneObject.Copy(content.Load<LocalIntProvider>("Row")!).transform.GetChild(0).GetComponent<Reader>()!;
        // Added after the panel's own listener, so the panel hears 1 before it is destroyed. The 2
        // is set before a frame has run, so the destruction has to count at once.
        social.intVariables["coins"]!.AddValueChangeListener(() => SceneObject.Destroy(panel.sceneObject), execute: false);
        panel.told = listener.told = "";
        social.Set("coins", 1);
        social.Set("coins", 2);
        // Destroying the parent takes the Reader on the child with it; after that the renamed
        // record is not told and text reads as null.
        SceneObject.Destroy(listener.transform.parent!.sceneObject);
        RunFrames();
        social.Set("coins", 3);
        social.customObjectListVariables["friends"]![0]!.value!.Set("name", "Ada");
        Assert.That((panel.told, listener.told, listener.text.value), Is.EqualTo(("1 ", "", default(string))));
    }

    [Test]
    public void EventsReachTheirListeners()
    {
        var content = Read(
            """
            template Panel
              + EventListComponent own   events=[close]
              + Reader                 asked=SocialEvents.leave
              Inner
                + Reader               asked=own.close
            """
        );
        var told = "";
        var leave = content.Load<EventListAsset>("SocialEvents")!.events["leave"]!;
        // Declared first so that the lambda can name itself and leave the event while it is being
        // sent; the second Send then finds no listener.
        Action once = null!;
        leave.listeners += once = () =>
        {
            told += "leave ";
            leave.listeners -= once;
        };
        var panel = Open(content, "Panel");
        panel.asked.Send();
        panel.asked.Send();
        panel.GetComponent<EventListComponent>()!.events["close"]!.listeners += () => told += "close ";
        panel.transform.GetChild(0).GetComponent<Reader>()!.asked.Send();
        // A reference without an event sends nothing and does not fail.
        new EventReference().Send();
        Assert.That(told, Is.EqualTo("leave close "));
    }

    /// <summary>
    /// A close name of the right kind is suggested. news exists but is a list of texts, so as a
    /// number it gets no suggestion. friend.nam is checked against Friend, the type that
    /// Social.best is declared with.
    /// </summary>
    [TestCase("number=Social.coin", "Social has no IntVariable 'coin'; did you mean 'coins'?")]
    [TestCase("number=Socal.coins", "no VariableSource named 'Socal'; did you mean 'Social'?")]
    [TestCase("number=Social.news", "Social has no IntVariable 'news'")]
    [TestCase("number=Social.frends.count", "Social has no CustomObjectListVariable 'frends'; did you mean 'friends'?")]
    [TestCase("text=friend.nam", "friend has no StringVariable 'nam'; did you mean 'name'?")]
    [TestCase("text=coins", "a variable expected, as in MenuVariables.coins")]
    [TestCase("asked=SocialEvents.leav", "SocialEvents has no event 'leav'; did you mean 'leave'?")]
    public void WrongBindingNamesAreReportedOnLoad(string field, string error)
    {
        var content = TestSheets.Read(
            variables,
            $"""
            template Panel
              + Reader    {field}
              + CustomObjectVariableCollectionProvider friend   variableReference=Social.best
            """
        );
        Assert.That(content.errors.ToList().Single().text, Is.EqualTo(error));
    }

    [Test]
    public void HotReloadKeepsValuesAndListeners()
    {
        using var content = new ContentOnDisk(
            ("menu.sheet", "asset Menu : GlobalVariableCollection intVariables=[coins, gems]\nasset Events : EventListAsset events=[open]")
        );
        var menu = GlobalVariableCollection.variableCollections["Menu"]!;
        var open = EventListAsset.eventLists["Events"]!.events["open"]!;
        int told = 0;
        menu.intVariables["gems"]!.AddValueChangeListener(() => told++, execute: false);
        open.listeners += () => told++;
        menu.Set("gems", 5);
        content.Save(
            "menu.sheet",
            "asset Menu : GlobalVariableCollection intVariables=[stars(2), gems, coins]\nasset Events : EventListAsset events=[close, open]"
        );
        // Variables and events are matched by name, as the lists are reordered: gems keeps its 5
        // and its listener, while stars starts at 2. told counts the set to 5, the set to 6 and
        // the event; the reload itself adds nothing.
        Assert.That(Resources.Update(), Is.Empty);
        menu.Set("gems", 6);
        EventListAsset.eventLists["Events"]!.events["open"]!.Send();
        Assert.That((told, menu.GetInt("gems"), menu.GetInt("stars")), Is.EqualTo((3, 6, 2)));
    }

    [Test]
    public void BindingsAreWrittenAsTheyWereRead()
    {
        const string panel = """
            template Panel
              + Reader  number=Social.coins  asked=SocialEvents.leave
              + CustomObjectVariableCollectionProvider friend  variableReference=Social.best
              Inner
                + Reader  number=Social.levels[2]  text=friend.name
              News
                + Reader  number=Social.news.count
              Fixed
                + Reader  number=5
            """;
        const string menu =
            "asset Menu : GlobalVariableCollection  boolVariables=[online(true)]  intVariables=[coins, openChest(-1)]  stringVariables=[name]";
        using var content = new ContentOnDisk(("a.sheet", variables), ("panel.sheet", panel), ("menu.sheet", menu));
        // The sheet is overwritten with what was loaded from it, so a binding like
        // Social.levels[2] must come back as that name, not as the variable's value.
        Engine.Sheets.Write("panel.sheet", Resources.Load<Transform>("Panel")!.sceneObject);
        Engine.Sheets.Write("menu.sheet", Resources.Load<GlobalVariableCollection>("Menu")!);
        Assert.That(File.ReadAllText(Resources.GetPath("panel.sheet")).Trim(), Is.EqualTo(panel));
        // A line break with three spaces is taken out before comparing, so the writer may wrap the
        // fields.
        Assert.That(File.ReadAllText(Resources.GetPath("menu.sheet")).Trim().Replace("\n   ", ""), Is.EqualTo(menu));
    }
}
