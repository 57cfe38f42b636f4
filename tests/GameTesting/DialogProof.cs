using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Shows a dialog in a scene that has a canvas for it, and nothing else of the game.</summary>
public sealed class DialogProof : Component
{
    public string Dialog { get; set; } = "";

    protected override void OnStart()
    {
        var words = Node.Add<LocalizationManager>();
        words.Run(words.RunInitialization());
        Node.Add<DialogManager>().ShowAsync(Dialog);
    }
}
