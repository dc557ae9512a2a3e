using Image = Raylib_cs.Image;

namespace Desktop;

/// <summary>
/// A large picture that is uploaded while the game still reads its content and the window has nothing else to do. Later it would
/// hold up the frame that first shows it.
/// </summary>
public sealed class EarlyPicture
{
    private static EarlyPicture? _waiting;

    private readonly string _file;
    private readonly Task<Image> _image;
    private GpuPicture? _uploaded;

    /// <param name="file">The path on disk. A texture of the content takes the picture when it is first drawn.</param>
    /// <param name="written">When the file can be read.</param>
    public EarlyPicture(string file, Task written)
    {
        _file = file;
        _image = written.ContinueWith(_ => GpuTexture.ReadFile(file), TaskScheduler.Default);
    }

    /// <summary>Waits for the content, and uploads the picture unless it comes later than that.</summary>
    internal void UploadDuring(Task contentReading)
    {
        _waiting = this;
        if (Task.WaitAny(_image, contentReading) == 0)
            _uploaded = GpuTexture.Upload(_image.Result);
    }

    /// <summary>The uploaded picture of this file, if it was read early; only once.</summary>
    internal static GpuPicture? Take(string file)
    {
        if (_waiting?._file != file)
            return null;
        var taken = _waiting;
        _waiting = null;
        return taken._uploaded ?? GpuTexture.Upload(taken._image.Result);
    }
}
