namespace Pelmora.Progression.Quests;

/// <summary>
/// A leaf of the sticker book. Its front is seen while it lies on the right and holds the slots 0 to 5; its back holds 6 to 11.
/// </summary>
public sealed class QuestBookPage : Component
{
    private const int Slots = 12;
    private const int Bends = 24;

    private static readonly string[] SlotNames = [.. Enumerable.Range(0, Slots).Select(slot => $"_Sticker_{slot:00}")];

    private Material? _stickerMaterial;

    public required QuestLocation Location { get; set; }
    public required Model Renderer { get; set; }

    /// <summary>An empty slot.</summary>
    public required Texture DefaultTexture { get; set; }

    /// <summary>The printed page.</summary>
    public required Texture DefaultPage { get; set; }
    public required Texture BlankPage { get; set; }

    public required Vector2 Size { get; set; }

    /// <summary>0 lies on the right, 1 on the left. The paper bends on its way.</summary>
    public float Turn
    {
        get;
        set
        {
            field = value;
            _stickerMaterial?.Set("_Turn", value);
        }
    }

    public void SetSticker(int index, Texture texture)
    {
        if (index >= 0)
            _stickerMaterial?.Set(SlotNames[index], texture);
    }

    /// <summary>Fills the slots with the stickers of the book, from one of its places on.</summary>
    public void SetStickers(int index)
    {
        for (var slot = 0; slot < Slots; slot++)
            SetSticker(slot, Location.StickerAt(index + slot)?.Texture ?? DefaultTexture);
    }

    /// <param name="isFull">the back too</param>
    public void SetPageType(bool isBlank, bool isFull)
    {
        var page = isBlank ? BlankPage : DefaultPage;
        _stickerMaterial?.Set("_MainTexture", page);
        if (isFull)
            _stickerMaterial?.Set("_MainTextureReverse", page);
    }

    public void Reset()
    {
        for (var slot = 0; slot < Slots; slot++)
            SetSticker(slot, DefaultTexture);
    }

    protected override void OnCreated()
    {
        Renderer.Mesh = Sheet(Size);
        _stickerMaterial = Renderer.OwnMaterials()[0];
        _stickerMaterial.Set("_Size", new Vector4(Size, 0, 0));
        Turn = Turn;
        SetPageType(isBlank: true, isFull: true);
        Reset();
    }

    /// <summary>Paper to the right of the spine, fine enough to bend.</summary>
    private static Mesh Sheet(Vector2 size)
    {
        var mesh = new Mesh { Name = "Sheet", Positions = new Vector3[(Bends + 1) * 2], Normals = new Vector3[(Bends + 1) * 2],
            Uvs = new Vector2[(Bends + 1) * 2] };
        var indices = new List<int>();
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            mesh.Uvs[i] = new(i / 2 / (float)Bends, i % 2);
            mesh.Positions[i] = new(mesh.Uvs[i].X * size.X, 0, (mesh.Uvs[i].Y - 0.5f) * size.Y);
            mesh.Normals[i] = Vector3.UnitY;
            if (i % 2 == 0 && i < Bends * 2)
                indices.AddRange([i, i + 1, i + 2, i + 1, i + 3, i + 2]);
        }

        mesh.Indices = [.. indices];
        mesh.Parts = [new("sheet", 0, indices.Count, "QuestLeafMaterial")];
        // Room for the sheet wherever it is while it turns.
        mesh.Bounds = new(Vector3.Zero, new(size.X * 2, size.X * 2, size.Y));
        mesh.Upload();
        return mesh;
    }
}
