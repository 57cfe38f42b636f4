namespace Pelmora.Presentation.Cameras;

/// <summary>
/// Opens a camera as wide as suits the shape of the window, also in scenes that play without the game around them.
/// </summary>
public sealed class CameraPerspectiveShifter : Component
{
    public required Camera Cam { get; set; }

    // In degrees.
    public float Aspect3x4 { get; set; } = 60;
    public float Aspect16x9 { get; set; } = 60;
    public float MoreThan16x9 { get; set; } = 60;

    protected override void OnStart() => Shift();
    protected override void OnEnabled() => Listen(App.Current.Get<Screen>().Resized, Shift);

    private void Shift()
    {
        var aspect = App.Current.Get<Screen>().Aspect;
        Cam.FieldOfView = Math.Max(aspect, 1 / aspect) switch
        {
            > 1.8f => MoreThan16x9,
            > 1.35f => Aspect16x9,
            _ => Aspect3x4,
        };
    }
}
