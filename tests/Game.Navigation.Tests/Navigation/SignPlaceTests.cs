/*
 * Looks in each district for signs that stand before something a child could touch. HiddenIn moves
 * the camera there and groups the touchable colliders by their thing. SignsBefore then sends a
 * grid of rays at each thing and returns the signs that are in front too often.
 */
using System.Numerics;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Navigation;

public sealed class SignPlaceTests : InTheStreet
{
    private const float MostHidden = 0.35f;
    private const float Grid = 0.2f;

    private readonly RayHit[] _hits = new RayHit[64];

    [Test]
    public void NoSignHidesWhatAChildCouldTouch()
    {
        var hidden = District.All.SelectMany(HiddenIn).ToList();
        Assert.That(hidden, Is.Empty, () => string.Join('\n', hidden));
    }

    private List<string> HiddenIn(District district)
    {
        Play.LookAt(district.Landing with { Z = District.ViewDepth });
        var things =
            from root in SceneTree.Current.Find(district.Scene)!.Roots
            from collider in root.FindAll<Collider>()
            where (1 << collider.Node.Layer & MapLayers.Touchables) != 0
            let thing = collider.Node.FindInParents<Touchable>()
            where thing != null && thing.Node.FindInParents<ActivitySelector>() == null
            // They only rustle, and one stands behind every second house.
            where !thing.Node.Name.EndsWith("Tree", StringComparison.Ordinal)
            group collider by thing.Node;
        return
        [
            .. from thing in things
               from sign in SignsBefore([.. thing], district.Landing.Y)
               select $"{sign.Key.Path} at x {sign.Key.Position.X:0.#} hides {sign.Value:0%} of {thing.Key.Path}",
        ];
    }

    /// <summary>The signs that hide too much of a thing from a camera right in front of it.</summary>
    private Dictionary<Node, float> SignsBefore(HashSet<Collider> thing, float height)
    {
        var box = thing.Select(collider => collider.Bounds).Aggregate((one, other) => one.Including(other));
        var eye = new Vector3(box.Center.X, height, District.ViewDepth);
        var (points, signs) = (0, new Dictionary<Node, float>());
        // Rays go through the middle of each cell: a box from 0 to 1 is probed at 0.1, 0.3, 0.5,
        // 0.7 and 0.9.
        for (var x = box.Min.X + Grid / 2; x < box.Max.X; x += Grid)
        {
            for (var y = box.Min.Y + Grid / 2; y < box.Max.Y; y += Grid)
            {
                var way = new Vector3(x, y, box.Center.Z) - eye;
                var count = PhysicsWorld.Current.RayAll(eye, way, _hits, layers: MapLayers.Touchables);
                // The box has corners that the thing does not fill, and rays that miss it there
                // are not counted. The array is reused, so only its first count entries belong to
                // this ray.
                if (!_hits.Take(count).Any(hit => thing.Contains(hit.Collider)))
                    continue;
                points++;
                if (_hits[0].Collider.Node.FindInParents<ActivitySelector>()?.Node is { } sign)
                    signs[sign] = signs.GetValueOrDefault(sign) + 1;
            }
        }

        // With 100 points a sign must be in front at more than 35 to be reported, and 40 give a
        // share of 0.4. Without any point there are no signs either, so nothing is divided by
        // zero.
        return signs.Where(sign => sign.Value > MostHidden * points).ToDictionary(sign => sign.Key, sign => sign.Value / points);
    }
}
