/*
 * Recolours a pool and its falls 0.5 seconds after ChangeColor and ends the effect after 1.5.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>A pool that takes a colour, together with its waterfalls.</summary>
public sealed class CavePool : Component
{
    private KivTween.Set? _anim;

    public required Collider Collider { get; set; }
    public required Drawable Mesh { get; set; }
    public IReadOnlyList<Drawable> Falls { get; set; } = [];
    public required Node Effect { get; set; }

    public void ChangeColor(Color color)
    {
        Log.Message($"ChangePools Color to: {color}");
        Effect.IsSwitchedOn = true;
        this.PlayHere("Cave_PoolColorChange");

        // A colour that comes within those 1.5 seconds stops the running change, or the older set
        // would switch off the effect too early for the new one.
        _anim?.Kill();
        _anim = Tween.CreateSet("colorChange", () => Effect.IsSwitchedOn = false);
        _anim.AddTrack(0).AddWait(0.5f, () =>
        {
            foreach (var water in Falls.Prepend(Mesh))
                water.Color = color;
        });
        _anim.AddTrack(0).AddWait(1);
        _anim.Play();
    }
}
