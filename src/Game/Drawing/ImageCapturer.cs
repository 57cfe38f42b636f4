using Pelmora.Engine.Files;

namespace Pelmora.Drawing;

public enum TextureFormat
{
    /// <summary>Transparent where the camera's background is, and nothing lies before it.</summary>
    RGBA32,
    RGB24,
}

/// <summary>Takes pictures of what a camera sees, and writes them down.</summary>
public static class ImageCapturer
{
    /// <param name="isSmooth">mixes colours where they meet</param>
    public static Texture CaptureImage(Camera camera, int width, int height,
        TextureFormat format = TextureFormat.RGBA32, bool isSmooth = true)
    {
        var (target, picture) = (camera.Target, new RenderTarget(width, height, isSmooth ? 4 : 0));
        camera.Target = picture;
        camera.Render();
        camera.Target = target;
        if (format == TextureFormat.RGBA32 && !isSmooth)
            return picture;

        var pixels = picture.GetPixels();
        // With its samples it takes ten times the room of its pixels.
        picture.Release();
        for (var alpha = 3; format == TextureFormat.RGB24 && alpha < pixels.Length; alpha += 4)
            pixels[alpha] = byte.MaxValue;
        return Texture.FromPixels(width, height, pixels);
    }

    public static void CapturePNG(Camera camera, int width, int height, string path) =>
        WritePNG(CaptureImage(camera, width, height), path);

    /// <param name="quality">0 to 100</param>
    public static void CaptureJPG(Camera camera, int width, int height, string path, int quality) =>
        WriteJPG(CaptureImage(camera, width, height), path, quality);

    /// <summary>
    /// A picture for skins, quick to show again. It is written while the game goes on; whoever reads the file waits for it.
    /// </summary>
    public static void CaptureCompressedImage(Camera camera, int width, int height, string path)
    {
        var picture = CaptureImage(camera, width, height);
        var pixels = picture.GetPixels();
        SafeFile.WriteLater(path, () => Texture.FromPixels(width, height, pixels).Pack(), holds: true).ContinueWith(
            writing => Log.Error($"{path} is not written: {writing.Exception!.InnerException!.Message}"),
            TaskContinuationOptions.OnlyOnFaulted);
    }

    public static void WritePNG(Texture picture, string path) => SafeFile.Write(path, picture.EncodePng(), holds: true);
    public static void WriteJPG(Texture picture, string path, int quality) =>
        SafeFile.Write(path, picture.EncodeJpeg(quality), holds: true);
}
