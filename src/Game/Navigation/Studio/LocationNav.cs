namespace Pelmora.Navigation.Studio;

/// <summary>The ways out of a map: the camera leans towards the one that is chosen, and the child is taken there.</summary>
public sealed class LocationNav : Component
{
    private bool _transitioning;

    /// <summary>That of the world, when none is named.</summary>
    public Camera? EnvCamera { get; set; }
    public IReadOnlyList<LocationNavSetting> NavSettings { get; set; } = [];

    /// <summary>Only the first choice counts.</summary>
    public void OnSelectNav(int index)
    {
        if (_transitioning || index < 0 || index >= NavSettings.Count)
            return;
        var way = NavSettings[index];
        _transitioning = true;
        Log.Message($"Selected {way.Location}");
        if (way.Section != GameSection.NONE)
            Managers.Game.SetGameSection(way.Section);
        TouchPulse.Pulse(Managers.InputManager.LastTouch);

        var set = Tween.CreateSet("LocationNavSelect");
        if (EnvCamera?.Node is { } camera)
        {
            if (way.NavTarget is { } target)
                set.AddTrack(0)
                    .AddLocalMoveBy(camera, Vector3.UnitX * camera.ToLocal(target.Position).X, 0.5f, EaseType.EaseOutQuad);
            set.AddTrack(1).AddLocalMoveBy(camera, Vector3.UnitZ, 0.75f, EaseType.EaseInQuad);
        }

        set.AddTrack(2).AddWait(0.5f, () => Managers.LocationManager.GoTo(way.Location));
        set.Play();
        way.OnSelect.Invoke();
    }

    protected override void OnStart() => EnvCamera ??= WorldEnvironment.S_World_Environment?.EnvCam;
}
