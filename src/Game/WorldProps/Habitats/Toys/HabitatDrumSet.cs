namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A row of tuned drums, to which pets dance.</summary>
public sealed class HabitatDrumSet : EnvObject
{
    /// <summary>Drums with the tag "cave" play the upper half of the clips.</summary>
    private const int FirstCaveClip = 6;

    private readonly Dictionary<int, KivTween.Set> _animations = [];

    /// <summary>In the order of their ids.</summary>
    public IReadOnlyList<Touchable> Drums { get; set; } = [];

    /// <summary>One for each drum; they remove themselves.</summary>
    [OneForEach(nameof(Drums))] public IReadOnlyList<Template> DrumFX { get; set; } = [];
    public float ReactRange { get; set; } = 5;

    public void TouchDrum(Touchable hit)
    {
        Log.Message($"Hit Drum: {hit.Id}");
        if (Drums.ElementAtOrDefault(hit.Id)?.Node is not { } drum)
            return;

        Managers.SoundManager.PlaySound("SteelDrum", hit.Id + (hit.Tag == "cave" ? FirstCaveClip : 0));
        DrumFX.ElementAtOrDefault(hit.Id)?.Spawn(Node.Parent).Position = drum.Position;
        _animations.GetValueOrDefault(hit.Id)?.Kill();
        _animations[hit.Id] = HabitatDrum.Beat(this, drum, Vector3.One);
        Signal.Send(SignalType.TriggerReaction, new ReactInfo
        {
            Source = Node,
            FaceForward = true,
            Range = ReactRange,
            WaitOverride = 3,
            RandomReactAnims = [AnimNames.PET_DanceReact1, AnimNames.PET_DanceReact2],
        });
    }
}
