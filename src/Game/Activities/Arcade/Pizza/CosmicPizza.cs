namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The pizza under the child's hands: dough that grows as it is rolled, and all that comes to lie on it.</summary>
public sealed class CosmicPizza : Component
{
    private const int FlatRoll = 1;
    private const int ShapedRoll = 13;
    private const int LastRoll = 20;
    private const float FlatScale = 0.5f;
    private const float ShapedScale = 0.7f;
    private const float SecondsUntilReminder = 15;
    private const int CaptureWidth = 1600;
    private const int CaptureHeight = 1200;

    private Texture? _step1;
    private Texture? _step2;
    private Texture? _final;
    private int _step;
    private Vector3 _scale = Vector3.One;
    private float _reminderTimer;

    public required CosmicPizzaLocation Location { get; set; }
    public required CosmicPizzaMonitor Monitor { get; set; }
    public required CosmicPizzaContinueButton ContinueButton { get; set; }
    public required Sprite DoughRenderer { get; set; }

    /// <summary>Sees the whole pizza, and nothing else.</summary>
    public required Camera CaptureCamera { get; set; }

    /// <summary>Show its picture elsewhere: in the oven, in the box.</summary>
    public IReadOnlyList<Sprite> SpriteRenderers { get; set; } = [];
    public required CosmicPizzaDough_FX PoofEffect { get; set; }

    /// <summary>The dough is as large as it gets.</summary>
    public bool IsFinal { get; private set; }

    public void Reset()
    {
        (IsFinal, _reminderTimer, _step) = (false, 0, 0);
        DoughRenderer.Node.LocalScale = _scale = Vector3.One;
    }

    public void SetDoughType(CosmicPizzaDoughs.Type dough) => PoofEffect.SetColor(dough);
    public void PlayPoof() => PoofEffect.PlaceDough();

    public void SetDoughStep1(Texture texture)
    {
        Reset();
        _step1 = texture;
        Show(_step1);
    }

    public void SetDoughStep2(Texture texture) => _step2 = texture;
    public void SetDoughFinal(Texture texture) => _final = texture;

    /// <summary>One roll of the pin.</summary>
    public void Spread()
    {
        _reminderTimer = 0;
        switch (++_step)
        {
            case FlatRoll:
                PoofEffect.FlattenDough();
                Become(_step2, FlatScale);
                break;
            case < ShapedRoll:
                _scale *= 1.02f;
                break;
            case ShapedRoll:
                PoofEffect.ShapeDough();
                Become(_final, ShapedScale);
                break;
            case < LastRoll:
                _scale *= 1.06f;
                break;
            case LastRoll:
                (IsFinal, _scale) = (true, Vector3.One);
                Location.ShowNextStep();
                break;
        }
    }

    /// <summary>Takes a picture of the pizza as it is now, for all who show it later.</summary>
    public void CapturePizza()
    {
        Node.IsSwitchedOn = true;
        var picture = Picture.Of(ImageCapturer.CaptureImage(CaptureCamera, CaptureWidth, CaptureHeight));
        foreach (var sprite in SpriteRenderers)
            sprite.Picture = picture;
    }

    /// <summary>Whoever showed the last pizza shows none until the next one goes into the oven.</summary>
    public void ForgetPicture()
    {
        foreach (var sprite in SpriteRenderers)
            sprite.Picture = null;
    }

    protected override void Update()
    {
        DoughRenderer.Node.LocalScale = Vector3.Lerp(DoughRenderer.Node.LocalScale, _scale, KitchenView.Approach);
        if (!IsFinal && Monitor.IsTimerActive && IdleCount.IsDue(ref _reminderTimer, SecondsUntilReminder))
            Location.PlaySound("CosmicPizza_FTUE_RollDough");
    }

    private void Become(Texture? texture, float scale)
    {
        Show(texture);
        DoughRenderer.Node.LocalScale = _scale = new(scale);
    }

    private void Show(Texture? texture)
    {
        if (texture != null)
            DoughRenderer.Picture = Picture.Of(texture);
    }
}
