using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Sounds;
using Raylib_cs;

namespace Desktop;

/// <summary>The sound device. Its thread reads from the mixer.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private static Mixer? _mixer;

    private readonly AudioStream _stream;

    /// <summary>Opens the sound device; null when there is none.</summary>
    public static SoundDevice? Open(Mixer mixer)
    {
        // A machine without sound is no error, so nothing is logged.
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        SilenceAlsa();
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        return Raylib.IsAudioDeviceReady() ? new(mixer) : null;
    }

    private SoundDevice(Mixer mixer)
    {
        _mixer = mixer;
        _stream = Raylib.LoadAudioStream(Recording.rate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        Raylib.PlayAudioStream(_stream);
    }

    public void Dispose()
    {
        Raylib.UnloadAudioStream(_stream);
        Raylib.CloseAudioDevice();
        _mixer = null;
    }

    /// <summary>Replaces ALSA's error handler, which writes to the console whenever a device is missing.</summary>
    private static void SilenceAlsa()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out nint library))
            return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out nint setHandler))
            return;
        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint moments) => _mixer?.Mix(new(buffer, (int)moments * 2));
}
