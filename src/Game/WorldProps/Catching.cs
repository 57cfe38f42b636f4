using System.Diagnostics.CodeAnalysis;

namespace Pelmora.WorldProps;

/// <summary>What all holders ask of a pet or a thing, whatever else they ask.</summary>
public static class Catching
{
    public static bool Accepts(this IConstrainer holder, [NotNullWhen(true)] IConstrainable? constrainable) =>
        constrainable is { CurrentlyConstrainable: true } and not Component { IsDestroyed: true } && holder.Fits(constrainable);

    public static bool Fits(this IConstrainer holder, IConstrainable constrainable) =>
        (holder.ConstrainType & constrainable.ConstrainType) != 0;

    /// <summary>
    /// The pet or thing that is carried by this collider; none for a pet's other colliders, which reach much further.
    /// </summary>
    public static IConstrainable? Carried(this Collider collider) =>
        collider.Node.FindInParents<IConstrainable>() is { } found && found.Draggable?.Collider == collider ? found : null;
}
