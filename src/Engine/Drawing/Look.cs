using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Dresses the models of its node in other colours: with the look "Mint", "Bear-fur" becomes "Bear-fur-Mint" where there is
/// one. Of several looks, with blanks between them, later ones go over earlier ones.
/// </summary>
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
        var looks = Name.Split(' ', StringSplitOptions.RemoveEmptyEntries).Reverse().ToArray();
        foreach (var model in Node.Components.OfType<Model>())
        {
            model.Materials = [.. (model.Mesh?.Materials ?? []).Select(material =>
                looks.Select(look => Assets.Current.Find<Material>($"{material.Name}-{look}"))
                    .FirstOrDefault(found => found != null) ?? material)];
        }
    }
}
