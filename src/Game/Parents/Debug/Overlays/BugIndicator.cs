namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Marks a place in the world: its sprite grows and fades for half a second, and is gone.</summary>
public sealed class BugIndicator : Component
{
    private const float LifeSeconds = 0.5f;
    private const float Strength = 0.75f;

    private Sprite _renderer = null!;
    private float _progress;

    protected override void OnStart()
    {
        _renderer = Node.Get<Sprite>();
        _renderer.Color = Color.White with { A = Strength };
    }

    protected override void Update()
    {
        _progress += Clock.DeltaSeconds / LifeSeconds;
        if (_progress > 1)
        {
            Node.Destroy();
            return;
        }

        _renderer.Color = Color.White with { A = (1 - _progress) * Strength };
        Node.LocalScale = new(_progress + 0.5f);
    }
}
