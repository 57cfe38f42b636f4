/*
 * Answers the signal of the big cart's trigger with one trip of a small cart: along Points empty,
 * back with jewels, then the signal that the trip is complete. The two calls of Ride are chained
 * by their callbacks.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>The line in the depth of the cave, on which a small cart goes to fetch jewels.</summary>
public sealed class MineCartTracks : Component
{
    private const float SecondsFromPointToPoint = 0.25f;

    public required IReadOnlyList<Node> Points { get; set; }
    public required Template Cart { get; set; }

    protected override void OnStart() => Listen(SignalType.MineCartActiviated, PlayCart);

    private void PlayCart()
    {
        var cart = Cart.Spawn<Cart>(Node, Node.ToLocal(Points[0].Position));
        cart.Jewels.IsSwitchedOn = false;
        Ride(cart, Points, 0, () =>
        {
            cart.Jewels.IsSwitchedOn = true;
            Ride(cart, Points.Reverse(), 1, () =>
            {
                Signal.Send(SignalType.MineCartRouteComplete);
                cart.Node.Destroy();
            });
        });
    }

    private void Ride(Cart cart, IEnumerable<Node> route, float delaySeconds, Action then)
    {
        var ride = Tween.CreateSet("mineCart", then);
        ride.SetDelay(delaySeconds);
        // The first move leads to the point where the cart already stands, so 5 points take 1.25
        // seconds each way.
        foreach (var point in route)
            ride.AddTrack(0).AddMoveTo(cart.Node, point.Position, SecondsFromPointToPoint, EaseType.Linear);
        ride.Play();
    }
}
