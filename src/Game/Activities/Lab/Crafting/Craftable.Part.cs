/*
 * Shows, dyes, dims and draws on one part of a section, and moves other nodes to fit it. The
 * section passes its calls on to its parts, and these change materials through two arrays: Painted
 * for colour and dimming, DrawnOn for the drawing and its wipe. Both are gathered from the
 * renderers at first use and then kept, so the renderers and slot lists must be set before that;
 * later changes to them have no effect.
 */
namespace Pelmora.Activities.Lab.Crafting;

public partial class Craftable
{
    public sealed partial class CraftableSection
    {
        /// <summary>
        /// One choice for a section. It only changes copies of its materials, so other craftables stay as they are.
        /// </summary>
        public sealed class CraftablePart
        {
            private const float DissolveSeconds = 0.75f;
            private const float DissolveRadius = 200;
            /// <summary>
            /// SetTextureOffset goes from here over WipeLength: progress 0 gives -150, 0.5 gives
            /// -50 and 1 gives 50. Progress is clamped, so 1.2 also gives 50.
            /// </summary>
            private const float WipeStart = -150;
            private const float WipeLength = 200;

            private static readonly string[] UsualColorProperties =
                [
                    "_BaseColorTintStart", "_BaseColorTintEnd", "_EmissiveColorA", "_EmissiveColorB", "_SheenColor", "_Color",
                    "_ColorMain",
                ];

            /// <summary>As in the data file.</summary>
            public string ID { get; set; } = "";
            public Node? PartObject { get; set; }

            /// <summary>These come and go with the part.</summary>
            public IReadOnlyList<Node> OtherPartObjects { get; set; } = [];
            public Node? VFX { get; set; }

            /// <summary>Touching one of these is touching the part.</summary>
            public IReadOnlyList<Node> SelectableParts { get; set; } = [];
            public IReadOnlyList<CraftablePartModifier> PartModifiers { get; set; } = [];
            public BoundEvent SetActiveCallback { get; } = new();

            public IReadOnlyList<Drawable?> Renderers { get; set; } = [];

            /// <summary>The slots of each renderer that take the colour.</summary>
            public IReadOnlyList<int> MaterialIndex { get; set; } = [0];

            /// <summary>Those that take the drawing; none means all.</summary>
            public IReadOnlyList<int> TextureMaterialIndex { get; set; } = [];

            /// <summary>New particles of these begin in the colour.</summary>
            public IReadOnlyList<Particles> Particles { get; set; } = [];
            public IReadOnlyList<Drawable> ParticleRenderers { get; set; } = [];

            /// <summary>What takes the colour, in materials that have it.</summary>
            public IReadOnlyList<string> ColorShaderProperties { get; set; } = UsualColorProperties;
            public Color Color { get; private set; } = Color.White;

            // Fades and wipes ask for these in every frame.
            private Material[] Painted => field ??= MaterialsIn(MaterialIndex.Contains);
            /// <summary>
            /// An empty list takes all slots here, whereas an empty MaterialIndex would leave
            /// nothing to paint.
            /// </summary>
            private Material[] DrawnOn =>
                field ??= MaterialsIn(slot => TextureMaterialIndex.Count == 0 || TextureMaterialIndex.Contains(slot));

            public static void SetShaderPropertyColor(Material material, string property, Color color)
            {
                // Parts mix materials of different shaders, so a property that a material lacks is
                // passed over.
                if (material.Has(property))
                    material.Set(property, color);
            }

            /// <summary>
            /// Compares with the listed nodes themselves and does not look at their children. A
            /// touch on a child of PartObject finds the part only if that child is listed too, as a
            /// renderer, particles or a selectable part.
            /// </summary>
            public bool IsEqual(Node node) => node == PartObject
                || Renderers.Concat(Particles).Any(renderer => renderer?.Node == node)
                || SelectableParts.Contains(node);

            public void SetActive(bool isActive)
            {
                Switch([PartObject, .. OtherPartObjects, VFX], isActive);
                // Modifiers run when a part goes off as well. SetActivePart first switches all
                // parts off and then the chosen one on, so the chosen part's modifiers run last
                // and their places stand.
                foreach (var modifier in PartModifiers)
                    modifier.Modify();
                if (isActive)
                    SetActiveCallback.Invoke();
            }

            /// <inheritdoc cref="CraftableSection.SetColor"/>
            public void SetColor(Color color, bool allowOverride, bool doDissolve)
            {
                if (doDissolve)
                    Dissolve(Painted);
                foreach (var material in Painted)
                {
                    // Written whatever ColorShaderProperties lists, because the next Dissolve
                    // reads the old colour from it.
                    material.Set("_Color", color);
                    Dye(material, color);
                    if (!material.Has("_ColorTint"))
                        continue;
                    // Glass stays as clear as it is.
                    color = color.WithAlpha(material.GetColor("_ColorTint").A);
                    material.Set("_ColorTint", color);
                }

                foreach (var particles in Particles)
                    particles.Colors = [color];
                // MaterialIndex does not count here: all slots of these renderers are dyed.
                foreach (var material in ParticleRenderers.SelectMany(renderer => renderer.OwnMaterials()))
                    Dye(material, color);
                // A colour that is only shown, as in FadeMainHighlight, changes the materials but
                // is not remembered.
                if (allowOverride)
                    Color = color;
            }

            /// <inheritdoc cref="CraftableSection.SetDimmed"/>
            public void SetDimmed(float share) => SetNumber(Painted, "_Dimmed", share);

            public void SetTexture(Texture texture)
            {
                // The property takes a texture here. UsualColorProperties leaves it out, so dyeing
                // with the usual list does not touch the drawing.
                foreach (var material in DrawnOn.Where(material => material.Has("_BaseColor")))
                    material.Set("_BaseColor", texture);
            }

            /// <inheritdoc cref="CraftableSection.SetTextureOffset"/>
            public void SetTextureOffset(float progress) =>
                SetNumber(DrawnOn, "_WipeXPositionMin", WipeStart + Math.Clamp(progress, 0, 1) * WipeLength);

            /// <summary>
            /// Slots are counted anew in each renderer, and empty entries in Renderers are dropped.
            /// With two renderers of 3 and 1 materials, slot 0 gives two materials and slot 2 gives
            /// one.
            /// </summary>
            private Material[] MaterialsIn(Func<int, bool> isWanted) =>
                [.. Renderers.OfType<Drawable>()
                    .SelectMany(renderer => renderer.OwnMaterials().Where((_, slot) => isWanted(slot)))];

            private void Dye(Material material, Color color)
            {
                foreach (var property in ColorShaderProperties)
                    SetShaderPropertyColor(material, property, color);
            }

            /// <summary>Before the new colour is put on.</summary>
            private static void Dissolve(Material[] materials)
            {
                foreach (var material in materials)
                    SetShaderPropertyColor(material, "_PreviousColor", material.GetColor("_Color"));
                // The last dissolve left the radius at 200, so it goes back to 0 before SetColor
                // writes the new colour.
                Spread(0);
                // The tween goes on after SetColor has returned; at an eased progress of 0.5 the
                // radius is 100.
                KivTween.StepFunction(Spread, DissolveSeconds, EaseType.EaseInOutCubic, tag: "dissolve");

                void Spread(float progress) => SetNumber(materials, "_TransitionRadius", DissolveRadius * progress);
            }

            private static void SetNumber(Material[] materials, string property, float value)
            {
                foreach (var material in materials)
                {
                    if (material.Has(property))
                        material.Set(property, value);
                }
            }
        }

        /// <summary>Moves another node to where it fits a part, such as a flag to the top of a taller balloon.</summary>
        public sealed class CraftablePartModifier
        {
            public Node? Part { get; set; }
            public Vector3 Position { get; set; }

            /// <summary>In degrees.</summary>
            public Vector3 Rotation { get; set; } = Vector3.UnitZ;
            public bool ModifyScale { get; set; }
            public Vector3 Scale { get; set; } = Vector3.One;

            /// <summary>
            /// Sets fixed local values and adds nothing to the old ones, so it may run any number
            /// of times, as SetActive makes it do.
            /// </summary>
            public void Modify()
            {
                if (Part == null)
                    return;
                (Part.LocalPosition, Part.LocalAngles) = (Position, Rotation);
                // Without ModifyScale the node keeps the scale it has, even one that another
                // part's modifier gave it.
                if (ModifyScale)
                    Part.LocalScale = Scale;
            }
        }
    }
}
