using System.Numerics;

namespace Tests.OfUi;

public sealed class RectTests : UiTest
{
    [Test]
    public void ARectangleFollowsItsAnchors()
    {
        var panel = Open(
            """
            template Panel sizeDelta=(200, 100)
              Stretched anchorMin=(0, 0) anchorMax=(1, 0.5) pivot=(0, 0) sizeDelta=(-20, 0) anchoredPosition=(5, 7)
            """
        );
        var stretched = Child(panel, "Stretched");
        Assert.That((stretched.rect.min, stretched.rect.size), Is.EqualTo((new Vector2(), new Vector2(180, 50))));
        Assert.That(stretched.localPosition, Is.EqualTo(new Vector3(-95, -43, 0)));

        panel.sizeDelta = new(400, 100);
        Assert.That(stretched.rect.width, Is.EqualTo(380), "at once");

        stretched.offsetMin = new(0, 0);
        Assert.That(
            (stretched.offsetMax, stretched.rect.size),
            Is.EqualTo((new Vector2(-15, 7), new Vector2(385, 57))),
            "the other corner stays"
        );
        stretched.pivot = new(1, 1);
        Assert.That(
            (stretched.anchoredPosition, stretched.sizeDelta),
            Is.EqualTo((new Vector2(), new Vector2(-15, 7))),
            "a new pivot moves the rectangle, not its numbers"
        );
    }

    [Test]
    public void ACanvasScalesWithTheWindow()
    {
        var corner = Open("template Panel anchorMin=(1, 1) anchorMax=(1, 1) pivot=(1, 1) anchoredPosition=(-16, -16)");
        Assert.That(corner.position, Is.EqualTo(new Vector3(1264, 704, 0)));
        Input.screenSize = new(2000, 1000);
        Assert.That(corner.position, Is.EqualTo(new Vector3(1424, 704, 0)), "720 units high");
        Input.screenSize = new(1000, 1000);
        Assert.That(corner.position, Is.EqualTo(new Vector3(944, 944, 0)), "and never less than 960 wide");

        corner.parent!.sceneObject.SetActive(false);
        Input.screenSize = new(1280, 720);
        corner.parent.sceneObject.SetActive(true);
        Assert.That(corner.position, Is.EqualTo(new Vector3(1264, 704, 0)), "also when the window changed while it was hidden");
    }

    [Test]
    public void ACanvasInTheWorldLiesWhereTheCameraSeesIt()
    {
        Input.screenSize = new(1280, 720);
        var content = TestSheets.ReadCorrect(
            """
            template Eye position=(5, 0, -10)
              + Camera fieldOfView=90
            template Card position=(7, 1, 0)
              Face sizeDelta=(10, 10) scale=(0.1, 0.1, 1)
                + Canvas inWorld=true
              Screen sizeDelta=(0, 0)
                + Canvas
            """
        );
        SceneObject.Copy(content.Load<Transform>("Eye")!);
        var card = SceneObject.Copy(content.Load<Transform>("Card")!);
        var face = Child(card, "Face");
        Assert.That(face.position.X, Is.EqualTo(712).Within(0.01f), "36 canvas units to the world's unit");
        Assert.That(face.position.Y, Is.EqualTo(396).Within(0.01f));
        Assert.That(face.ToWorld(new(5, 0, 0)).X, Is.EqualTo(730).Within(0.01f));
        card.position = new(5, 0, 10);
        Assert.That(face.ToWorld(new(5, 0, 0)).X, Is.EqualTo(649).Within(0.01f), "half as large at twice the distance");
        Assert.That(
            Child(card, "Screen").position,
            Is.EqualTo(new Vector3(640, 360, 0)),
            "other canvases fill the window, wherever they stand"
        );
    }

    [Test]
    public void LayoutGroupsPlaceTheirChildrenAndFitThem()
    {
        var panel = Open(
            """
            template Panel sizeDelta=(0, 0)
              + LayoutGroup vertical=true fit=true alignment=0 spacing=4 padding=2
              Row
                + LayoutGroup fit=true
                A sizeDelta=(10, 10)
                B sizeDelta=(10, 20)
              Below sizeDelta=(6, 6) pivot=(0, 1)
            """
        );
        var below = Child(panel, "Below");
        Assert.That((panel.rect.size, below.anchoredPosition), Is.EqualTo((new Vector2(24, 34), new Vector2(2, -26))));

        Child(panel, "Row/B").sizeDelta = new(30, 40);
        Assert.That(
            (panel.rect.size, below.anchoredPosition),
            Is.EqualTo((new Vector2(44, 54), new Vector2(2, -46))),
            "a change inside moves what stands outside"
        );
        Child(panel, "Row/B").sceneObject.SetActive(false);
        Assert.That(panel.rect.size, Is.EqualTo(new Vector2(14, 24)), "hidden ones take no room");
        below.siblingIndex = 0;
        Assert.That(below.anchoredPosition, Is.EqualTo(new Vector2(2, -2)));
        SceneObject.Copy(below, panel);
        Assert.That(panel.rect.height, Is.EqualTo(34));
    }
}
