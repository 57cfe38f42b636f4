namespace Pelmora.Progression.Rewards;

/// <summary>Shows a prize of one kind: a sticker as it is, a page in a frame, a stamp in ink.</summary>
public sealed class BaseReward : Component
{
    public InvType Type { get; set; }
    public Image? RewardIcon { get; set; }
    public Graphic? PrimaryTintable { get; set; }

    /// <summary>Stands for the place where such things are used.</summary>
    public Picture? PlacePicture { get; set; }

    public Picture? RewardSprite
    {
        get => RewardIcon?.Picture;
        set => RewardIcon?.Picture = value;
    }

    public Color RewardTint
    {
        get => PrimaryTintable?.Color ?? Color.White;
        set => PrimaryTintable?.Color = value;
    }
}
