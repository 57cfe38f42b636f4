namespace Pelmora.Save;

/// <summary>A figure that the child has cast in a mold.</summary>
public sealed class MoldMakerCastData
{
    public string Id = Guid.NewGuid().ToString();
    public int Index = -1;
    public Color CastColor = Color.White;
    public string MoldId = "";
    public string ModifierId = "";

    /// <summary>In ticks of 100 ns, UTC.</summary>
    public long Date;

    public MoldMakerCastData() { }

    public MoldMakerCastData(string id, int index, Color color, string moldId, string modifierId, long date) =>
        (Id, Index, CastColor, MoldId, ModifierId, Date) = (id, index, color, moldId, modifierId, date);

    public override string ToString() =>
        $"Mold Cast Index: {Index} - Mold Id: {MoldId} -  Modifier Id: {ModifierId} - Cast Color: {CastColor.ToHex()}";
}
