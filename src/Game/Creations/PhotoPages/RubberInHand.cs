using Pelmora.Engine.Effects;
using Pelmora.Engine.Input;

namespace Pelmora.Creations.PhotoPages;

/// <summary>The rubber lies on the photo, goes along with the finger that rubs, and stays where that has let go of it.</summary>
public sealed class RubberInHand : Component
{
    private Vector2? _restingPlace;

    public required SurfaceManager Surface { get; set; }

    /// <summary>Is on while a hand shows how to rub, and where that holds the rubber.</summary>
    public required Node Shown { get; set; }

    /// <summary>Fall off while it rubs.</summary>
    public required Particles Crumbs { get; set; }

    protected override void Update()
    {
        var place = _restingPlace ??= Node.UseBox().Place;
        if (Surface.Coloring.StrokeStarted && InputState.Current.Leading is { } finger)
            _restingPlace = place = Clamp(Surface.ConvertScreenPointToSurfacePoint(finger.Position));
        else if (Shown.IsSwitchedOn)
            place = Surface.Node.ToLocal(Shown.Position).AsVector2();
        Crumbs.IsEmitting = Surface.Coloring.StrokeStarted && place != Node.UseBox().Place;
        Node.UseBox().Place = place;
    }

    private Vector2 Clamp(Vector2 point) => Vector2.Clamp(point, Surface.Size / -2, Surface.Size / 2);
}
