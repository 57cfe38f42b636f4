using Pelmora.Engine.Animation;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Input;

namespace Pelmora.Creations.PhotoPages;

/// <summary>The rubber lies on the photo, goes along with the finger that rubs, and stays where that has let go of it.</summary>
public sealed class RubberInHand : Component
{
    /// <summary>How far beside a thing the rubber still takes something of it away.</summary>
    private const float Reach = 80;

    /// <summary>A hand shows on no more than this how to rub, and goes to and fro so often.</summary>
    private const float LargestShownPart = 360;
    private const int ShownRubs = 5;

    private Vector2? _restingPlace;

    /// <summary>What a hand shows it on.</summary>
    private Rect _shownPart;

    public required SurfaceManager Surface { get; set; }

    /// <summary>Is on while a hand shows how to rub, and where that holds the rubber.</summary>
    public required Node Shown { get; set; }

    /// <summary>Fall off while it rubs.</summary>
    public required Particles Crumbs { get; set; }

    /// <summary>Paper that lies over what a hand seems to rub out, for a while. The photo below stays as it is.</summary>
    public required Particles Blanks { get; set; }

    /// <summary>Breathes until the child has rubbed something out.</summary>
    public required ClipPlayer Invitation { get; set; }

    /// <summary>A hand takes it and rubs something out, only for show.</summary>
    public void ShowHow(Texture photo)
    {
        var places = FindWayToShow(photo);
        // What it rubs out has time to come back before the next round.
        Managers.OnboardingManager.Play(Surface.MainCamera,
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, [Node.Position, .. places], 3, 2, FlipHand: places[0].X > 0)
                { Carried = Shown, StaysBelow = true },
            "Standard");
    }

    /// <summary>Where a hand may lead the rubber, in the world: over something that the child hardly wants.</summary>
    private List<Vector3> FindWayToShow(Texture photo)
    {
        var thing = ThingBesideToy.Find(photo, new Vector2(LargestShownPart) / Surface.Size) ?? default;
        var (low, high) = (thing.Min * Surface.Size, thing.Max * Surface.Size);
        _shownPart = Rect.Between(low, high);
        return [.. Enumerable.Range(0, ShownRubs).Select(i => Surface.Node.ToWorld(
            new(i % 2 == 0 ? low.X : high.X, float.Lerp(high.Y, low.Y, i / (ShownRubs - 1f)), 0)))];
    }

    protected override void Update()
    {
        var place = _restingPlace ??= Node.UseBox().Place;
        if (Surface.Coloring.StrokeStarted && InputState.Current.Leading is { } finger)
            _restingPlace = place = Clamp(Surface.ConvertScreenPointToSurfacePoint(finger.Position));
        else if (Shown.IsSwitchedOn)
            place = Surface.Node.ToLocal(Shown.Position).AsVector2();
        Blank(place);
        Crumbs.IsEmitting = (Surface.Coloring.StrokeStarted || Blanks.IsEmitting) && place != Node.UseBox().Place;
        Node.UseBox().Place = place;
        Invite(!Surface.Coloring.StrokeStarted && !Shown.IsSwitchedOn && Surface.UndoManager.PeekLastUndo is not UndoStroke);
    }

    private void Blank(Vector2 place)
    {
        Blanks.IsEmitting =
            Shown.IsSwitchedOn && Rect.Around(_shownPart.Center, _shownPart.Size + new Vector2(Reach)).Contains(place);
        // No child must take them for its own work.
        if (InputState.Current.Leading != null)
            Blanks.Clear();
        // They fade all together, once the hand has let go.
        foreach (ref var blank in Blanks.Living)
            blank.Age = Shown.IsSwitchedOn ? 0 : blank.Age;
    }

    private void Invite(bool invites)
    {
        if (invites == Invitation.IsPlaying)
            return;
        Invitation.Time = 0;
        if (invites)
            Invitation.Play();
        else
            Invitation.Stop();
    }

    private Vector2 Clamp(Vector2 point) => Vector2.Clamp(point, Surface.Size / -2, Surface.Size / 2);
}
