using Pelmora.Activities.Learning.Shapes;

namespace Pelmora.Testing;

/// <summary>A child who collects shapes, and builds a toy of them.</summary>
public static class ShapeBuilding
{
    public static List<ShapesShape> Choices => Place.ShapeRequestShapesPos.FindAll<ShapesShape>();
    public static List<ShapesShape> Row => Place.ShapeCollectionShapesPos.FindAll<ShapesShape>();

    /// <summary>The one that looks like the picture in the bubble.</summary>
    public static ShapesShape Wanted =>
        Choices.Single(choice => choice.Icon.Picture == Place.ShapeRequestIcon.Picture
            && choice.Icon.Color == Place.ShapeRequestIcon.Color);

    private static ShapesLocation Place => Managers.LocationManager.GetCurrentLocation<ShapesLocation>()!;

    public static ShapesShape TokenFor(ShapesObjectPart part) => Row.Single(token => token.ShapeColor.Shape == part.Shape);

    extension(HeadlessGame game)
    {
        /// <summary>As quickly as can be: each is tapped while the row is still on its way down.</summary>
        public void CollectShapes()
        {
            foreach (var _ in Place.ShapeObject!.GetRequiredShapes())
            {
                game.Advance(1.6f);
                game.Tap(Wanted.Node);
                game.Advance(2.1f);
            }

            game.Advance(4.2f);
        }

        public void BuildToy()
        {
            foreach (var part in Place.ShapeObject!.Parts)
                game.Drag(TokenFor(part).Node, part.Outline.Node);
        }
    }
}
