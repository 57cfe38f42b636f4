namespace Pelmora.WorldProps;

/// <summary>Named properties of what toys recolour. Each thing has a material of its own from the first use on.</summary>
internal static class Paints
{
    extension(Drawable drawable)
    {
        public Material OwnMaterial => drawable.OwnMaterials()[0];
    }

    extension(IReadOnlyList<Drawable> drawables)
    {
        public void Paint(string property, Color color) => drawables.Paint(property, color.ToVector());

        public void Paint(string property, Vector4 value)
        {
            for (var i = 0; i < drawables.Count; i++)
                drawables[i].OwnMaterial.Set(property, value);
        }
    }
}
