/*
 * Shows the popup with three tanks inside a peer and clicks through it, comparing the name, the
 * card and the stat bars of each tank. The popup and the counter are static fields because the
 * peer runs static lambdas, which cannot capture the fixture.
 */
using Game;
using Game.UI;

namespace Tests.OfMenus;

/// <summary>The popup that introduces new tanks, as the chests open it.</summary>
public sealed class NewTankTests
{
    private static NewTankPopup _popup = null!;
    /// <summary>
    /// The setup does not reset it, so a further test that counts closings would have to start from
    /// the value it finds.
    /// </summary>
    private static int _closed;

    private Peer _player = null!;

    [SetUp]
    public void OpenContent()
    {
        _player = Peer.Take("new tanks", fresh: true);
        _player.Run(static () =>
        {
            Assert.That(Resources.Open(ContentFolder.path, typeof(Startup).Assembly), Is.Empty);
            var screen = new SceneObject("Screen");
            screen.AddComponent<Canvas>();
            _popup = SceneObject.Copy(Resources.Load<NewTankPopup>("menus/NewTankPopup")!, screen.transform);
        });
    }

    [Test]
    public void TheTanksComeFromTheEndOfTheListAndThePopupClosesOnce()
    {
        _player.Run(static () => _popup.Show([GetTank("Rook"), GetTank("Needle"), GetTank("Mantis")], static () => _closed++));
        foreach (
            var expected in (string[])
                ["Mantis on Rare, health 6, speed 7", "Needle on Uncommon, health 3, speed 8", "Rook on VIP, health 9, speed 4"]
        )
        {
            Peer.Step(seconds: 1.5, frames: 30, _player);
            Assert.That(_player.Run(static () => Describe()), Is.EqualTo(expected));
            _player.Run(static () =>
            {
                // The second click comes at once, while the first is still taking effect, and must
                // be ignored. Otherwise a tank would be skipped, or the callback would run twice
                // after the last one.
                _popup.OnNextClicked();
                _popup.OnNextClicked();
            });
        }
        Peer.Step(seconds: 1, frames: 30, _player);
        Assert.That(_player.Run(static () => (_closed, _popup.sceneObject.activeSelf)), Is.EqualTo((1, false)));
    }

    private static Game.Settings.Tank GetTank(string name) => Game.Settings.Tank.enabledTanks.Single(tank => tank.displayName == name);

    private static string Describe()
    {
        var card = PlaySession.Find<ChestOpenTankCard>().Single();
        return $"{_popup.tankName.text} on {card.sceneObject.name}, health {CountBars(_popup.healthIndicator)}, speed {CountBars(_popup.speedIndicator)}";
    }

    /// <summary>
    /// A bar counts as filled if it has the filled colour, so "speed 7" means seven such bars.
    /// </summary>
    private static int CountBars(TankStatIndicator stat) => stat.barImages.Count(bar => bar.color == stat.filledColor);
}
