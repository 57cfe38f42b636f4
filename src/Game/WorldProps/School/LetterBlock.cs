using Pelmora.Engine.Texts;

namespace Pelmora.WorldProps.School;

/// <summary>A toy block that goes through the alphabet and then the digits.</summary>
public sealed class LetterBlock : CyclingProp
{
    public const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    public required IReadOnlyList<SpaceText> Faces { get; set; }

    protected override int LookCount => Letters.Length;

    protected override void Show(int look)
    {
        foreach (var face in Faces)
            face.Content = Letters[look].ToString();
    }
}
