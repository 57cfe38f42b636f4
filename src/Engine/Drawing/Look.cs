using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>Dresses the models of its node in other colours: with the look "Mint", "Bear-fur" becomes "Bear-fur-Mint" where there is one.</summary>
public sealed class Look : Component
{
    public string Name
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                Dress();
        }
    } = "";

    protected internal override void OnEnabled() => Dress();

    private void Dress()
    {
        foreach (var model in Node.Components.OfType<Model>())
            model.Materials = [.. (model.Mesh?.Materials ?? []).Select(material => Assets.Current.Find<Material>($"{material.Name}-{Name}") ?? material)];
    }
}
