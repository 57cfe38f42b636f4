namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Lets a row of things in the world follow a list that lies over it on the screen.</summary>
public sealed class TrayScroll : Component
{
    public required ScrollView View { get; set; }

    /// <summary>In units of the parent, for each pixel of the list.</summary>
    public float UnitsPerPixel { get; set; } = 1;

    protected override void LateUpdate()
    {
        if (View.Content?.Box is { } list)
            Node.LocalPosition = Node.LocalPosition with { X = list.Place.X * UnitsPerPixel };
    }
}
