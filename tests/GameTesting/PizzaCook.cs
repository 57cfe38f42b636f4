/*
 * Plays the pizza activity from order to box with nothing but taps and drags on a HeadlessGame.
 * WorkAtStation reads the current step and the guest's request and does that one step; MakePizza
 * and ReachStation repeat it until the step they want comes up. Most steps end with GoOn, which
 * presses Continue. Choosing dough, choosing sauce and boxing return early, because their own taps
 * move the game to another step. Drags given in kitchen positions pass through Move, which adds
 * the tremble, and Share, which turns them into shares of the screen.
 */
using System.Numerics;
using Pelmora.Activities.Arcade.Pizza;
using Pelmora.Engine.Scenes;
using Step = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Testing;

/// <summary>A child who makes pizzas, with a finger only.</summary>
/// <param name="trembles">how far the finger strays, in units of the kitchen</param>
public sealed class PizzaCook(HeadlessGame game, float trembles = 0)
{
    private static readonly Vector3 Middle = new(0, 1.2f, 0);

    /// <summary>
    /// The fixed seed gives the same strays for the same sequence of drags, so a trembling run can
    /// be repeated.
    /// </summary>
    private readonly Random _whim = new(4);

    public static CosmicPizzaLocation Place => Managers.LocationManager.GetCurrentLocation<CosmicPizzaLocation>()!;

    /// <summary>From the guest's wish to the closed box.</summary>
    public void MakePizza()
    {
        while (Place.CurrentStep < Step.Results)
            WorkAtStation();
    }

    public void ReachStation(Step step)
    {
        // Works through the stations before the wanted one and leaves that one untouched.
        while (Place.CurrentStep != step)
            WorkAtStation();
        game.Until(() => !Place.IsTransitioning);
    }

    /// <summary>Does what has to be done here, and goes on.</summary>
    public void WorkAtStation()
    {
        game.Until(() => !Place.IsTransitioning);
        var wish = Place.Order.Request;
        switch (Place.CurrentStep)
        {
            case Step.SelectDough:
                game.Tap(Place.Doughs.Doughs.Single(ball => ball.Type == wish.Dough).Node);
                game.Until(() => Place.CurrentStep == Step.SpreadDough);
                return;
            case Step.SpreadDough:
                Until(Rolls);
                break;
            case Step.SelectSauce:
                // Leaves the game at SpreadSauce, so the next WorkAtStation wipes over the whole
                // pizza and presses Continue.
                Spread(wish.Sauces, sauce => Place.Sauces.Sauces.Single(pot => pot.Type == sauce).Node);
                return;
            case Step.SpreadSauce:
                Until(() => Wipe(-4.2f, 4.2f));
                break;
            case Step.Cheese:
                Scatter(wish.Cheeses, cheese => Place.Cheeses.Cheeses.Single(piece => piece.Type == cheese));
                break;
            case Step.Toppings:
                Scatter(wish.Toppings, topping => Place.Toppings.Toppings.Single(piece => piece.Type == topping));
                break;
            case Step.Oven:
                Until(Pump);
                break;
            case Step.Slicing:
                Cut();
                break;
            case Step.Boxing:
                game.Tap(Place.Box.Node);
                game.Until(() => Place.CurrentStep == Step.Results);
                return;
        }

        GoOn();
    }

    public void Drag(Node thing, Node to) => Move(0.6f, thing.Position, to.Position);

    /// <summary>To and fro over a strip of the pizza.</summary>
    public void Wipe(float from, float to)
    {
        // Each row adds two points, so the count modulo 4 flips between 0 and 2 and makes the
        // finger zigzag without lifting. The rows go from y = 4 down to -3.8, seven in all, which
        // gives 14 points for one drag.
        var way = new List<Vector3>();
        for (var y = 4f; y >= -4; y -= 1.3f)
            way.AddRange(way.Count % 4 == 0 ? [new(from, y, 0), new(to, y, 0)] : [new(to, y, 0), new(from, y, 0)]);
        Move(5, [.. way.Select(place => Middle + place)]);
    }

    public void GoOn()
    {
        game.Until(() => Place.ContinueButton.IsActive && !Place.IsTransitioning);
        game.Advance(0.5f);
        // Remembered before the tap, as the only sign that Continue has worked is a step that
        // differs from this one.
        var step = Place.CurrentStep;
        game.Tap("Continue");
        game.Until(() => Place.CurrentStep != step);
    }

    private void Until(Action work)
    {
        // Does no work if Continue is already active, and stops after 40 goes even if it is not;
        // GoOn then does the waiting.
        for (var i = 0; i < 40 && !Place.ContinueButton.IsActive; i++)
            work();
    }

    private void Rolls()
    {
        var pin = Place.RollingPin.Node.Position;
        Move(1.2f, pin, Middle + new Vector3(-6, 0, 0), Middle + new Vector3(6, 0, 0));
    }

    private void Spread<T>(List<T> sauces, Func<T, Node> find)
    {
        for (var i = 0; i < sauces.Count; i++)
        {
            game.Tap(find(sauces[i]));
            game.Until(() => Place.CurrentStep == Step.SpreadSauce);
            game.Advance(1);
            // With several sauces, the first covers the left strip up to 0.3 and later ones the
            // strip to the right of it. A single sauce is left to the SpreadSauce step.
            if (sauces.Count > 1)
                Wipe(i == 0 ? -4.2f : 0.3f, i == 0 ? 0.3f : 4.2f);
        }
    }

    private void Scatter<T>(List<T> wishes, Func<T, IngredientPiece> find)
    {
        foreach (var wish in wishes)
        {
            var piece = find(wish);
            // What lies beyond the edge is brought in by pulling at the tray.
            for (var i = 0; i < 20 && MathF.Abs(piece.Icon.Position.X) > 9; i++)
            {
                // The pull starts at the piece's own height and goes against its side: a piece at
                // x = 12 is dragged from 0 to -5, which brings it towards the middle.
                var tray = new Vector3(0, piece.Icon.Position.Y, 0);
                Move(0.3f, tray, tray - new Vector3(MathF.Sign(piece.Icon.Position.X) * 5, 0, 0));
                game.Advance(0.7f);
            }

            game.Tap(piece.Icon);
            // Nine taps on a 3 by 3 grid, 2 units apart around the middle: i = 5 lands 2 to the
            // right at middle height. These taps do not tremble.
            for (var i = 0; i < 9; i++)
            {
                game.Tap(Share(Middle + new Vector3(i % 3 * 2 - 2, i / 3 * 2 - 2, 0)).X,
                    Share(Middle + new Vector3(i % 3 * 2 - 2, i / 3 * 2 - 2, 0)).Y);
                game.Advance(0.1f);
            }
        }
    }

    public void Pump()
    {
        // A Baking value of 2 asks for a heat of 0.7, so the bellow is tapped whenever the heat is
        // below 0.65. The loop keeps it there for 60 rounds and does not stop on reaching it.
        var wanted = 0.3f + 0.2f * (int)Place.Order.Request.Baking;
        for (var i = 0; i < 60; i++)
        {
            if (Place.Oven.Heat < wanted - 0.05f)
                game.Tap(Place.Oven.Bellow);
            game.Advance(0.1f);
        }
    }

    /// <summary>Traces all lines. The wheel needs a moment for each.</summary>
    public void Cut(bool waitsForTheLast = true)
    {
        var lines = SceneTree.Current.FindAll<CosmicPizzaCut>().Where(line => line.Node.IsActive).ToArray();
        foreach (var line in lines)
        {
            // A trembling finger can miss a line, so each gets up to five tries.
            for (var i = 0; i < 5 && !line.DidCut; i++)
                Move(0.8f, line.StartPositions[0].Position, line.StartPositions[1].Position);
            if (waitsForTheLast || line != lines[^1])
                game.Advance(1.5f);
        }
    }

    private void Move(float seconds, params Vector3[] way) =>
        game.Drag(seconds, [.. way.Select(place => Share(place + Stray()))]);

    /// <summary>
    /// Each axis strays by at most trembles either way; z stays as it is.
    /// </summary>
    private Vector3 Stray() => new Vector3(_whim.NextSingle() - 0.5f, _whim.NextSingle() - 0.5f, 0) * 2 * trembles;

    private static Vector2 Share(Vector3 place)
    {
        var (x, y) = (Place.EnvCamera.WorldToViewport(place).X, Place.EnvCamera.WorldToViewport(place).Y);
        // Keeps the finger just inside the screen, even for places the camera does not show.
        return new(Math.Clamp(x, 0.01f, 0.99f), Math.Clamp(y, 0.01f, 0.99f));
    }
}
