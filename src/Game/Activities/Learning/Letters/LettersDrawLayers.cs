namespace Pelmora.Activities.Learning.Letters;

/// <summary>Shows what was sprayed on one large letter: on the wall around its card, on the letter, and on the card.</summary>
public sealed class LettersDrawLayers : Component
{
    public const string ALPHA_TEX_NAME = "_AlphaTex";

    public required Sprite EdgeDrawMesh { get; set; }
    public required Sprite InsideDrawMesh { get; set; }
    public required Sprite OutsideDrawMesh { get; set; }

    /// <summary>How large the paint surface is beside a letter. Each layer shows as much of its middle as it covers.</summary>
    public required Vector2 PaintSize { get; set; }

    private Sprite[] Meshes => [EdgeDrawMesh, InsideDrawMesh, OutsideDrawMesh];

    public void SetDrawTexure(Picture letterImage, Texture paint)
    {
        SetTexture(paint);
        InsideDrawMesh.OwnMaterials()[0].Set(ALPHA_TEX_NAME, letterImage.Texture);
        OutsideDrawMesh.OwnMaterials()[0].Set(ALPHA_TEX_NAME, letterImage.Texture);
        foreach (var mesh in Meshes)
            mesh.Node.IsSwitchedOn = true;
        FadeEdge(1);
    }

    public void SetTexture(Texture paint)
    {
        foreach (var mesh in Meshes)
            mesh.Picture = new() { Texture = paint, Size = mesh.Size, Uv = Rect.Around(new(0.5f), mesh.Size / PaintSize) };
    }

    public void FadeEdge(float alpha) => EdgeDrawMesh.OwnMaterials()[0].Set("_Color", Color.White.WithAlpha(alpha));

    /// <summary>The paint on a card falls with it.</summary>
    public void GiveOutsideTo(Sprite card, Picture cardPicture)
    {
        OutsideDrawMesh.Node.SetParent(card.Node);
        var material = OutsideDrawMesh.OwnMaterials()[0];
        material.Set(ALPHA_TEX_NAME, cardPicture.Texture);
        material.Set("_FadeAmount", 0.3f);
        material.Set("_Softness", 0.01f);
        EdgeDrawMesh.Node.IsSwitchedOn = InsideDrawMesh.Node.IsSwitchedOn = true;
    }
}
