namespace Pelmora.Save.Artwork;

/// <summary>What the wand has left at a spot, as drawings keep it; without an id it is nothing.</summary>
public sealed class EffectSaveData
{
    public string EffectId = "";
    public Vector3 Pos;
}
