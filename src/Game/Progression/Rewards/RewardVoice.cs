/*
 * Plays the spoken lines for a won prize: what it is and, where there is a sound for it, which
 * activity it belongs to. Say turns the kind of prize into sounds through two lookups and starts
 * them as one sequence, whose id it keeps. Stop hushes the sequence of that id, so it reaches only
 * the latest one that Say started.
 */
namespace Pelmora.Progression.Rewards;

/// <summary>Tells a child who cannot read what it has got, and where to find it.</summary>
internal sealed class RewardVoice
{
    /// <summary>
    /// Stays -1 until Say has started a sequence, so a Stop before that passes -1.
    /// </summary>
    private int _rewardSoundSequenceID = -1;

    public void Say(InvType type)
    {
        // A kind without a reward sound starts nothing and leaves the earlier id in place.
        if (GetRewardSound(type) is { IsNone: false } reward)
        {
            // Sticker gives four sounds, ending in TreasureChest_Activity_Coloring; LineArt has no
            // activity sound and gives just two.
            _rewardSoundSequenceID = Managers.SoundManager.PlaySoundSequence(GetActivitySound(type) is { IsNone: false } activity
                ? ["TreasureChest_YouGot", reward, "TreasureChest_FindItIn", activity]
                : ["TreasureChest_YouGot", reward]);
        }
    }

    public void Stop() => Managers.SoundManager.HushSequence(_rewardSoundSequenceID);

    private static SoundId GetRewardSound(InvType type) => type switch
    {
        InvType.Stamp or InvType.Pattern => "TreasureChest_Reward_Stamper",
        InvType.Sticker => "TreasureChest_Reward_Sticker",
        InvType.LineArt => "TreasureChest_Reward_LineArt",
        InvType.Page => "TreasureChest_Reward_ColoringPage",
        InvType.AccessoryUI => "TreasureChest_Reward_PetAccessory",
        InvType.Instrument => "TreasureChest_Reward_Instrument",
        InvType.MoldModifier or InvType.Mold => "TreasureChest_Reward_Mold",
        InvType.Egg => "TreasureChest_Reward_PetEgg",
        InvType.GlowArt => "TreasureChest_Reward_GlowArt",
        InvType.PixelArt => "TreasureChest_Reward_PixelArt",
        _ => default(SoundId),
    };

    private static SoundId GetActivitySound(InvType type) => type switch
    {
        InvType.Stamp or InvType.Sticker or InvType.Pattern => "TreasureChest_Activity_Coloring",
        InvType.PixelArt => "TreasureChest_Activity_PixelArt",
        InvType.Page => "TreasureChest_Activity_ColoringPages",
        InvType.GlowArt => "TreasureChest_Activity_GlowArt",
        InvType.AccessoryUI => "TreasureChest_Activity_PetDressUp",
        InvType.Instrument or InvType.Egg => "TreasureChest_Activity_PetsSection",
        InvType.MoldModifier or InvType.Mold => "TreasureChest_Activity_ColorMixing",
        _ => default(SoundId),
    };
}
