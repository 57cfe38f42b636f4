namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Lets a row of things in the world follow a list that lies over it on the screen.</summary>
public sealed class TrayScroll : Component
{
    public required ScrollView View { get; set; }

    /// <summary>In units of the parent, for each pixel of the list.</summary>
    public float UnitsPerPixel { get; set; } = 1;

    /// <summary>Moves the row until these things are seen, or at least the first of them.</summary>
    /// <param name="margin">of the screen, in pixels, in which a thing is not wholly seen</param>
    public void Show(IEnumerable<Node> things, float margin)
    {
        if (View.Content is not { } list)
            return;
        var (place, reach) = (0f, App.Current.Get<Screen>().Size.X / 2 - margin);
        foreach (var thing in things.Reverse())
        {
            var x = Node.ToLocal(thing.Position).X / UnitsPerPixel;
            place = Math.Clamp(place, -reach - x, reach - x);
        }

        View.StopMovement();
        list.UseBox().Place = list.UseBox().Place with { X = place };
    }

    protected override void LateUpdate()
    {
        if (View.Content?.Box is { } list)
            Node.LocalPosition = Node.LocalPosition with { X = list.Place.X * UnitsPerPixel };
    }
}
