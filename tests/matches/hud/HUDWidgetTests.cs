/*
 * Checks the layout of three HUD widgets on small panels written as sheets, so that no match has
 * to run. Each test opens a panel, drives one component by a direct call and compares rounded
 * positions. The tests of rows read them through GetPlaces, the joystick test from the stick and
 * its knob.
 */
using Game.UI;
using Game.UI.HUD;
using Tests.OfUi;
using Utilities.Input;

namespace Tests.OfHud;

/// <summary>HUD widgets that work without a match.</summary>
public sealed class HUDWidgetTests : UiTest
{
    // The expected positions, in rows from below.
    [TestCase(0, "")]
    [TestCase(2, "-5,0 5,0")]
    [TestCase(7, "-10,-5 0,-5 10,-5 -15,5 -5,5 5,5 15,5")]
    [TestCase(99, "-25,-5 -15,-5 -5,-5 5,-5 15,-5 25,-5 -25,5 -15,5 -5,5 5,5 15,5 25,5")]
    public void ProjectileIconsFormCentredRows(int count, string places)
    {
        var panel = Open(
            """
            asset Shot : Sprite  size=(10, 10)
            template Panel  sizeDelta=(100, 40)
              + ProjectileIconCollection  projectileIcon=Shot
            """
        );
        Assert.That(GetPlaces(panel), Is.Empty, "at first");
        // Of 7 icons, 3 go in the lower row and 4 in the upper, 10 units apart, with each row
        // centred on 0. A count of 99 shows 12 icons, in two rows of 6.
        panel.sceneObject.GetComponent<ProjectileIconCollection>()!.SetProjectileCount(count);
        Assert.That(string.Join(' ', GetPlaces(panel)), Is.EqualTo(places));
    }

    [Test]
    public void StarsAreCentred()
    {
        var panel = Open(
            """
            template Panel  sizeDelta=(50, 0)
              + TankInfoStars  stars=[A B C D E]
              A
              B
              C
              D
              E
            """
        );
        // The argument counts from zero: 2 shows three of the five stars.
        panel.sceneObject.GetComponent<TankInfoStars>()!.UpdateStars(2);
        Assert.That(GetPlaces(panel), Is.EqualTo(new[] { "-10,0", "0,0", "10,0" }));
    }

    [Test]
    public void AJoystickIsDrawnUnderTheThumb()
    {
        var panel = Open(
            """
            template Panel  anchorMin=(0, 0)  anchorMax=(1, 1)  sizeDelta=(0, 0)
              Stick  sizeDelta=(100, 100)
                + Joystick  joystickCenter=Knob  scaledElements=[Knob]
                Knob
            """
        );
        Input.screenSize = new(1920, 1080); // 1.5 pixels a unit
        var input = new JoystickInputMouse(
            new()
            {
                mouseIndices = [0],
                defaultPosition = new(450, 300),
                joystickRadius = 75,
            }
        );
        Input.mousePosition = new(487.5f, 300);
        Input.SetMouseButton(0, true);
        // Update has to see the button held. The drag still shows below, although the button is
        // released before the joystick is drawn.
        input.Update([]);
        Input.SetMouseButton(0, false);

        var stick = Child(panel, "Stick");
        stick.sceneObject.GetComponent<Joystick>()!.UpdateJoystick(panel, input);
        var knob = Child(stick, "Knob").position;
        // The stick stands at 450 / 1.5 = 300 and 300 / 1.5 = 200 units. The mouse is 37.5 pixels
        // to the right, so the knob is 25 units from the centre, at 325.
        Assert.That(
            $"{stick.position.X:0},{stick.position.Y:0} {stick.rect.width:0} {knob.X:0},{knob.Y:0}",
            Is.EqualTo("300,200 100 325,200")
        );
    }

    private static List<string> GetPlaces(RectTransform parent) =>
        [
            .. from i in Enumerable.Range(0, parent.childCount)
            let child = parent.GetChild(i)
            where child.sceneObject.activeSelf
            select $"{child.localPosition.X:0},{child.localPosition.Y:0}",
        ];
}
