namespace Pelmora.Frame.Dialogs;

/// <summary>
/// Its node fills the screen and nothing can be seen through it, which spares a slow computer the drawing of the location.
/// </summary>
public sealed class HidesScene : Component
{
    protected override void OnEnabled() => Count(1);
    protected override void OnDisabled() => Count(-1);

    private static void Count(int change) =>
        App.Current.Get<ScreenCamera>().Camera.CoversAll = (App.Current.Get<Covers>().Number += change) > 0;

    private sealed class Covers
    {
        public int Number { get; set; }
    }
}
