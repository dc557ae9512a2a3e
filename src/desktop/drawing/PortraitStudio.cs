namespace Desktop;

/// <summary>Renders portraits of tanks for menus, one a frame, so that a page full of them causes no hitch.</summary>
internal sealed class PortraitStudio(CameraRenderer cameraRenderer, ShaderLibrary shaders) : IDisposable
{
    private static readonly Queue<Portrait> _waiting = new();

    private static float scale => MathF.Max(1, Canvas.GetPixelsPerUnit(Input.screenSize));

    private readonly RenderTarget _target = new(shaders);
    private readonly List<Renderer> _things = [];
    private Task _building = Task.CompletedTask;

    public static bool isBusy => _waiting.Count > 0;

    /// <summary>Whether a portrait is missing, or was rendered for another screen size.</summary>
    public static bool Wants(Portrait portrait, int drawnHeight) => drawnHeight != (int)(portrait.height * scale);

    /// <summary>Queues a portrait, unless it is queued already.</summary>
    public static void Ask(Portrait portrait)
    {
        if (!_waiting.Contains(portrait))
            _waiting.Enqueue(portrait);
    }

    public void DrawNext()
    {
        if (!_building.IsCompleted || !_waiting.TryPeek(out var portrait))
            return;
        Collect(portrait.subject);
        if (!_building.IsFaulted && FindUnbuilt() is { Count: > 0 } unbuilt)
        {
            _building = Build(unbuilt); // takes longer than a frame, so the portrait stays the next one
            return;
        }
        _waiting.Dequeue();
        if (portrait.subject is null)
            return;
        int width = (int)(portrait.width * scale),
            height = (int)(portrait.height * scale);
        var place = portrait.subject.transform;
        var turned = place.localRotation;
        place.localRotation = Euler.AboutZ(portrait.turn);
        _target.Prepare(width, height, sampled: true);
        cameraRenderer.Draw(_things, portrait, width, height, _target.BindEmpty);
        place.localRotation = turned;
        Keep(portrait, width, height);
    }

    public void Dispose() => _target.Dispose();

    private unsafe void Keep(Portrait portrait, int width, int height)
    {
        var drawn = _target.ReadPixels();
        var pixels = new Span<Color32>(drawn, width * height);
        foreach (ref var pixel in pixels)
            pixel = Brighten(pixel);
        pixels.Reverse(); // flips the rows: this reverses all pixels, and the loop each row again
        for (int row = 0; row < height; row++)
            pixels.Slice(row * width, width).Reverse();
        GpuTexture.Put(portrait, drawn, width, height);
        Raylib.MemFree(drawn);
    }

    /// <summary>Undoes the premultiplied alpha, so that soft edges do not look dark.</summary>
    private static Color32 Brighten(Color32 pixel)
    {
        return pixel.a is 0 or 255 ? pixel : new(Whole(pixel.r), Whole(pixel.g), Whole(pixel.b), pixel.a);

        byte Whole(byte part) => (byte)Math.Min(255, part * 255 / pixel.a);
    }

    /// <summary>Templates are in no scene, so their renderers are not in Renderer.active.</summary>
    private void Collect(SceneObject? subject)
    {
        _things.Clear();
        subject?.GetComponentsBelow(_things);
        _things.RemoveAll(static thing => thing is not MeshRenderer || !thing.enabled || IsHidden(thing.transform));
    }

    /// <summary>Close-ups are drawn, but the models themselves have the bounds.</summary>
    private List<Mesh> FindUnbuilt() =>
        [
            .. _things
                .Select(static thing => ((MeshRenderer)thing).mesh)
                .SelectMany(static mesh => (Mesh?[])[mesh, mesh?.closeUp])
                .OfType<Mesh>()
                .Where(static mesh => !mesh.isBuilt),
        ];

    /// <summary>Stands apart from <see cref="DrawNext"/>, which would otherwise allocate the closure in every frame.</summary>
    private static Task Build(List<Mesh> meshes) =>
        Task.Factory.StartNew(() => meshes.ForEach(static mesh => mesh.Build()), TaskCreationOptions.LongRunning);

    private static bool IsHidden(Transform? transform) =>
        transform is not null && (!transform.sceneObject.activeSelf || IsHidden(transform.parent));
}
