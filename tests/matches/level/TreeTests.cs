using System.Numerics;
using Game;

namespace Tests.Level;

public sealed class TreeTests : EngineTest
{
    private const string sheet = """
        template Fir
          + CircleCollider      isTrigger=true
          + Tree                shakeAnimation=Crown/Animation  shaderTransform=Crown/ShaderTransform
          Crown
            + MeshRenderer
            + ShaderTransform
            + Animation         clip=Shake
        asset Shake : AnimationClip  length=0.5  tracks=[{property=ShaderTransform.rotation.x curve=[(0, 1) (0.5, 9)]}]
        """;

    private int _noticed;

    [SetUp]
    public void OpenTheWindow()
    {
        Platform.graphics = new NoPicture();
        _noticed = Physics.meets[Layers.tree];
        Physics.meets[Layers.tree] = Layers.Mask(Layers.localTank);
    }

    [TearDown]
    public void CloseTheWindow()
    {
        Platform.graphics = null;
        Physics.meets[Layers.tree] = _noticed;
    }

    [Test]
    public void ATreeShakesWhenSomethingPassesAndThenRests()
    {
        var tree = SceneObject.Copy(TestSheets.ReadCorrect(sheet).Load<Tree>("Fir")!);
        var ball = new SceneObject("Ball").AddComponent<CircleCollider>();
        tree.sceneObject.layer = Layers.tree;
        ball.sceneObject.layer = Layers.localTank;
        ball.transform.position = new(5, 0, 0);
        RunFrames(3);
        Assert.That(IsShaking(tree), Is.False);
        ball.transform.position = Vector3.Zero;
        RunFrames(3);
        Assert.That(IsShaking(tree), Is.True);
        RunFrames(40);
        Assert.That(IsShaking(tree), Is.False);
    }

    /// <summary>As its crown is drawn.</summary>
    private static bool IsShaking(Tree tree)
    {
        var drawn = new PropertyBlock();
        tree.shaderTransform!.GetComponent<MeshRenderer>()!.GetPropertyBlock(drawn);
        return drawn.GetMatrix(ShaderProperty.transformMatrix) != Matrix4x4.Identity;
    }

    private sealed class NoPicture : IGraphics
    {
        public void DrawFrame() { }

        public void PrepareShaders() { }
    }
}
