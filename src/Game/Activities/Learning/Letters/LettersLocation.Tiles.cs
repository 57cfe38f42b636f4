/*
 * Spawns the row of drop slots for the current word and the loose tiles that are to fill them, and
 * destroys both again. The slots have to be spawned first, because the letters that the tiles must
 * offer are read from the slots. Each of the two spawning methods first destroys what it made
 * before, so it can be called again for the next word.
 */
namespace Pelmora.Activities.Learning.Letters;

// Where the tiles and the slots of a word lie.
public sealed partial class LettersLocation
{
    /// <summary>A longer row is made smaller.</summary>
    private const int FullSizeSlots = 5;

    private readonly List<LettersObject> _pickLetters = [];
    private readonly List<LettersDropSlot> _dropSlots = [];

    public int PickLetterCount { get; set; } = 10;
    public int PickLetterSortOrder { get; set; } = 99;
    public float PickLetterScale { get; set; } = 0.2f;

    /// <summary>The most that a tile leans, in degrees.</summary>
    public float PickLetterZRotation { get; set; } = 10;
    public float PickLetterSpacing { get; set; } = 200;
    public float DropSlotSpacing { get; set; } = 200;

    public required Node SpellWordGrp { get; set; }

    /// <summary>Where the first tile lies.</summary>
    public required Node PickLettersGrp { get; set; }

    /// <summary>The middle of the row of slots.</summary>
    public required Node DropLettersGrp { get; set; }
    public required Template DropSlotPrefab { get; set; }

    private void SpawnPickLetters()
    {
        DestroyPickLetters();
        // Slots that fill themselves need no tile. If the signs in "2+3=5" are not coloured, only
        // "235" has to be among the tiles.
        var needed = string.Concat(_dropSlots.Where(slot => !slot.AutoFill).Select(slot => slot.Letter));
        var characters = _tileMixer.ShuffleWord(needed, PickLetterCount);
        // A half is rounded to the even number: 10 tiles lie 5 and 5, 7 lie 4 and 3, but 5 lie 2
        // above and 3 below.
        var firstRow = (int)MathF.Round(characters.Length / 2f);
        foreach (var (index, character) in characters.Index())
        {
            var place = index < firstRow ? new Vector3(index, 0, 0) : new Vector3(index - firstRow, -1, 0);
            SpawnPickLetter(character, place * PickLetterSpacing);
        }
    }

    private void SpawnPickLetter(char character, Vector3 place)
    {
        // A character without a template is skipped, and its place stays empty.
        if (SpawnLetter(character, PickLettersGrp) is not { } tile)
            return;
        tile.Node.LocalPosition = place;
        tile.Node.LocalAngles = new(0, 0, Chance.Range(-PickLetterZRotation, PickLetterZRotation));
        tile.Node.LocalScale = new(PickLetterScale);
        tile.BecomeTile(PickLetterSortOrder);
        _pickLetters.Add(tile);
    }

    private void SpawnDropSlots()
    {
        DestroyDropSlots();
        var count = CurrentWord.Length;
        // Scaling the group shrinks the slots and their spacing together. Up to 5 letters keep
        // scale 1, 7 get 0.7, and from 9 on it stays at 0.4.
        DropLettersGrp.LocalScale = new(Math.Clamp(1 - 0.15f * (count - FullSizeSlots), 0.4f, 1));
        foreach (var (index, character) in CurrentWord.Index())
        {
            // A template tells of its picture only once it is spawned.
            if (SpawnLetter(character, DropLettersGrp) is not { } sample)
                continue;
            var slot = DropSlotPrefab.Spawn<LettersDropSlot>(DropLettersGrp);
            // Centres the row on the group: 3 letters with a spacing of 200 lie at -200, 0 and
            // 200.
            slot.Node.LocalPosition = new(DropSlotSpacing * (index + 0.5f - count / 2f), 0, 0);
            slot.Setup(sample.Letter, sample.LetterImage, autoFill: !sample.DoColor);
            _dropSlots.Add(slot);
            sample.Node.IsSwitchedOn = false;
            sample.Node.Destroy();
        }
    }

    private LettersObject? SpawnLetter(char character, Node parent) => GetLetterPrefab(character)?.Spawn<LettersObject>(parent);

    private void DestroyPickLetters()
    {
        _pickLetters.ForEach(tile => tile.Node.Destroy());
        _pickLetters.Clear();
        _dragLetter = null;
    }

    private void DestroyDropSlots()
    {
        _dropSlots.ForEach(slot => slot.Node.Destroy());
        _dropSlots.Clear();
    }
}
