namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>
/// Lets a handful of things pass by for ever. What the camera has left behind comes again far ahead, out of the haze.
/// </summary>
public sealed class RainbowRushScenery : Component
{
    private const float Behind = 8;

    private bool _isLeft;

    public required Camera Camera { get; set; }

    /// <summary>Stays around the camera, as far things do.</summary>
    public Node? Horizon { get; set; }

    /// <summary>What passes by.</summary>
    public IReadOnlyList<Node> Things { get; set; } = [];

    /// <summary>Those that always pass on the right, for on the left they would come under the controls.</summary>
    public IReadOnlyList<Node> Colorful { get; set; } = [];
    public float Ahead { get; set; } = 200;

    /// <summary>How far aside of the camera, and how high.</summary>
    public Vector2 Aside { get; set; } = new(20, 48);
    public Vector2 Height { get; set; } = new(-14, 2);

    protected override void OnStart()
    {
        for (var i = 0; i < Things.Count; i++)
            Place(Things[i], Ahead * (i + 1) / Things.Count);
    }

    protected override void LateUpdate()
    {
        var camera = Camera.Node.Position;
        Horizon?.Position = camera;
        for (var i = 0; i < Things.Count; i++)
        {
            var ahead = Things[i].Position.X - camera.X;
            if (ahead < -Behind)
                Place(Things[i], Ahead);
            // A new run begins far behind the old one.
            else if (ahead > Ahead + Behind)
                Place(Things[i], Ahead * (i + 1) / Things.Count);
            else
                MakeRoom(Things[i], camera.Z);
        }
    }

    /// <summary>Where the slide turns towards a thing, that would soon fill the view.</summary>
    private void MakeRoom(Node thing, float cameraZ)
    {
        var aside = thing.Position.Z - cameraZ;
        if (MathF.Abs(aside) < Aside.X)
            thing.Position = thing.Position with { Z = cameraZ + MathF.CopySign(Aside.X, aside) };
    }

    private void Place(Node thing, float ahead)
    {
        _isLeft = !_isLeft && !Colorful.Contains(thing);
        var aside = Chance.Range(Aside.X, Aside.Y);
        thing.Position = Camera.Node.Position + new Vector3(ahead, Chance.Range(Height.X, Height.Y), _isLeft ? aside : -aside);
        thing.LocalAngles = thing.LocalAngles with { Y = Chance.Range(60f, 120) };
    }
}
