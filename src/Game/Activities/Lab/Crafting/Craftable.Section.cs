namespace Pelmora.Activities.Lab.Crafting;

public partial class Craftable
{
    /// <summary>
    /// A place for one of several parts, such as the nose of a rocket. It keeps its colour when the part changes.
    /// </summary>
    public sealed partial class CraftableSection
    {
        public string ID { get; set; } = "";
        public IReadOnlyList<CraftablePart> Parts { get; set; } = [];

        /// <summary>In a template, the part that a new one begins with.</summary>
        public string CurrentPartId { get; set; } = "";

        /// <summary>It wears the child's drawing.</summary>
        public bool IsMain { get; set; }
        public Color DefaultColor { get; set; } = new(0.196f, 0.776f, 0.788f);

        /// <summary>They play when it is painted.</summary>
        public IReadOnlyList<Particles> PaintDripParticles { get; set; } = [];
        public IReadOnlyList<Drawable> PaintDripRenderers { get; set; } = [];
        public Color Color { get; private set; } = Color.White;

        public CraftablePart? GetPart(string id) => Parts.FirstOrDefault(part => part.ID == id);
        public CraftablePart? GetPart(Node node) => Parts.FirstOrDefault(part => part.IsEqual(node));

        public void SetActivePart(string id)
        {
            CurrentPartId = id;
            foreach (var part in Parts)
                part.SetActive(false);
            GetPart(id)?.SetActive(true);
        }

        /// <param name="allowOverride">It is painted for good; otherwise it only shows the colour.</param>
        /// <param name="doDissolve">The new colour runs down over the old one.</param>
        public void SetColor(Color color, bool allowOverride, bool doDissolve)
        {
            if (allowOverride)
            {
                Color = color;
                // What only gets back the colour that it had is not wet.
                foreach (var drips in doDissolve ? PaintDripParticles : [])
                    drips.Play();
                foreach (var material in PaintDripRenderers.SelectMany(drips => drips.OwnMaterials()))
                    CraftablePart.SetShaderPropertyColor(material, "_BaseColor", color);
            }

            foreach (var part in Parts)
                part.SetColor(color, allowOverride, doDissolve);
        }

        /// <summary>How much of its light is gone, so that its material can keep it friendly.</summary>
        public void SetDimmed(float share)
        {
            foreach (var part in Parts)
                part.SetDimmed(share);
        }

        public void SetTexture(Texture texture)
        {
            foreach (var part in Parts)
                part.SetTexture(texture);
        }

        /// <summary>How much of the drawing shows, 0 to 1.</summary>
        public void SetTextureOffset(float progress)
        {
            foreach (var part in Parts)
                part.SetTextureOffset(progress);
        }
    }
}
