/*
 * Drives the big cart into the mine, signals the small cart to start, and waits for its signal
 * before filling the big one and bringing it back. _ready stays false for this whole round.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>Sends the big cart into the mine, and brings it back full when the small one has made its trip.</summary>
public sealed class MineCartTrigger : Touchable
{
    private static readonly Vector3 InTheMine = new(8, 0, 0);

    private bool _ready = true;

    public required BigCart Cart { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        if (!_ready)
            return;

        (_ready, Cart.Node.LocalPosition) = (false, Vector3.Zero);
        this.PlayOwnSound("Cave_Train");
        Tween.LocalMoveTo(Cart.Node, InTheMine, 1.5f, EaseType.EaseInCubic, () =>
        {
            // Subscribed before the start signal, and only for this trip: BringBack unsubscribes,
            // or later trips would call it more than once.
            Listen(SignalType.MineCartRouteComplete, BringBack);
            Signal.Send(SignalType.MineCartActiviated);
        }, tag: "cart");
    }

    private void BringBack()
    {
        StopListening(SignalType.MineCartRouteComplete, BringBack);
        Cart.Node.LocalPosition = InTheMine;
        Cart.FillCart();
        Tween.LocalMoveTo(Cart.Node, Vector3.Zero, 1.25f, EaseType.EaseOutBack, () => _ready = true, tag: "cart");
    }
}
