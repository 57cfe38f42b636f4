using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Dyes;

/// <summary>Gives a fish a pace, a size and a skin of its own.</summary>
public sealed class Fish : Component
{
    public required IReadOnlyList<Material> Materials { get; set; }
    public float PlayrateMin { get; set; } = 1;
    public float PlayrateMax { get; set; } = 1;
    public float ScaleMin { get; set; } = 1;
    public float ScaleMax { get; set; } = 1;

    protected override void OnStart()
    {
        Node.Get<Animator>().SetFloat("Playrate", Chance.Range(PlayrateMin, PlayrateMax));
        Node.LocalScale = new(Chance.Range(ScaleMin, ScaleMax));
        var skin = Chance.Pick(Materials);

        // The further slots are its eyes.
        foreach (var model in Node.FindAll<Model>())
            model.Materials = [skin, .. model.Materials.Skip(1)];
    }
}
