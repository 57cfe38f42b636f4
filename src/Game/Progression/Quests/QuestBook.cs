/*
 * Slides the sticker book in, opens it at the spread where a new sticker belongs, then turns
 * spreads and answers touches. Setup queues the entrance on one tween, whose slide ends in
 * TurnForwardPage; with an award waiting, AddAward adds the flight that ends in StickIn. Both
 * turns go through TurnPage, which moves one leaf over the left and right pages and swaps their
 * stickers beneath it. _isAnimating locks turning and touching meanwhile, and _isAwarding prolongs
 * that lock until the sticker is in. EarnedRewards must be filled before Setup.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Quests;

/// <summary>Turns the leaves of the sticker book, and sticks in what is new.</summary>
public sealed class QuestBook : Component
{
    private const int StickersOnSpread = 12;
    private const int StickersOnPage = 6;
    private const float TurnSeconds = 1.6f;

    /// <summary>The book has come in, opened, and been printed.</summary>
    private const float OpenSeconds = 2.8f;
    private const float FlightSeconds = 0.5f;

    /// <summary>A new sticker has popped up before it flies, also when nothing is said about it.</summary>
    private const float LeastSpokenSeconds = 2;

    /// <summary>
    /// Counts spreads from 0; -1 means that the book is still closed, and TurnForwardPage then
    /// opens spread 0.
    /// </summary>
    private int _currentPage = -1;
    private bool _isAnimating;
    private bool _isAwarding;

    public required IReadOnlyList<QuestBookPage> LeftPages { get; set; }
    public required IReadOnlyList<QuestBookPage> RightPages { get; set; }

    /// <summary>The leaf that turns.</summary>
    public required QuestBookPage CenterPage { get; set; }
    public required Animator TurningPageAnimator { get; set; }
    public required QuestLocation Location { get; set; }

    /// <summary>Where each sticker of the book is stuck.</summary>
    public required IReadOnlyList<Node> StickerAwardPositions { get; set; }

    /// <summary>The sticker that is being awarded.</summary>
    public required Sprite StickerReward { get; set; }
    public required Node ParticleBurst { get; set; }

    /// <summary>What has been touched: it goes to its place, and plays "hop" on the sticker there or "twinkle" where there is none.</summary>
    public required ClipPlayer Touched { get; set; }
    public required Sprite TouchedSticker { get; set; }
    public required Node TurnPageRightButton { get; set; }
    public required Node TurnPageLeftButton { get; set; }

    /// <summary>One for each spread; the one that lies open is lit.</summary>
    [OneForEach(nameof(MaxPages))] public required IReadOnlyList<Node> PageDots { get; set; }

    /// <summary>Behind the dots while there is more to see.</summary>
    public required Node RightDotArrow { get; set; }
    public required Node Dots { get; set; }
    /// <summary>
    /// Counts spreads, so 2 gives 24 places. It must be at least 1, or Math.Clamp in Setup throws.
    /// </summary>
    public int MaxPages { get; set; } = 2;

    public int CurrentPage => _currentPage;

    private static SoundManager Sounds => Managers.SoundManager;

    /// <summary>Brings the book in and opens it.</summary>
    public void Setup()
    {
        // Places below 0 hold no sticker, so -12 fills all twelve slots of a leaf with the empty
        // picture.
        SetLeftPages(-StickersOnSpread);
        SetRightPages(-StickersOnSpread);
        SetLeftPagesPageType(isBlank: true);
        SetRightPagesPageType(isBlank: true);
        CenterPage.SetPageType(isBlank: true, isFull: false);
        foreach (var hidden in (Node[])[TurningPageAnimator.Node, Dots, StickerReward.Node, ParticleBurst])
            hidden.IsSwitchedOn = false;
        SetPageButtonActive(false);

        // One call awards only the first waiting sticker; StickerAt keeps the others hidden.
        // Without an award place is -1, and -1 / 12 gives 0, the first spread. One less is stored
        // below, as TurnForwardPage adds it again: place 14 is on spread 1, so _currentPage
        // becomes 0.
        var awarded = SaveUtil.Quests.AwardedStickers.FirstOrDefault();
        var place = Location.EarnedRewards.ToList().FindIndex(reward => reward.QuestID == awarded);
        SetCurrentPage(0);
        // It opens where there is something new.
        _currentPage = Math.Clamp(place / StickersOnSpread, 0, MaxPages - 1) - 1;

        var home = Node.LocalPosition;
        Node.LocalPosition = home + new Vector3(0, 0, 20);
        _isAnimating = true;
        _isAwarding = awarded != null;
        Sounds.PlaySound("Quest_Sticker_Book_Slide_In");
        Sounds.PlaySound("Quest_Sticker_Book_Sting");
        var intro = Tween.CreateSet("intro");
        intro.AddTrack(0).AddLocalMoveTo(Node, home, 1, EaseType.EaseOutCubic, () =>
        {
            // TurnForwardPage does nothing while the lock is on, so it is released here and taken
            // again in TurnPage.
            _isAnimating = false;
            TurnForwardPage();
        });
        // This wait of 1.8 seconds is as long as the opening turn with its 1.6 and 0.2. A change
        // to TurnSeconds needs one to OpenSeconds too.
        intro.AddTrack(0).AddWait(OpenSeconds - 1, () =>
        {
            Dots.IsSwitchedOn = true;
            SetLeftPagesPageType(isBlank: false);
            SetRightPagesPageType(isBlank: false);
            CenterPage.SetPageType(isBlank: false, isFull: true);
            if (awarded == null)
                Sounds.PlaySound("Quests_This_Is_Where");
        });
        if (awarded != null)
            AddAward(intro, awarded, place);
        intro.Play();
    }

    /// <summary>
    /// A leaf on the left shows its back, slots 6 to 11, so a page that is to begin at place 12
    /// needs index 6. On the right the front is seen, and index is itself the first place shown.
    /// </summary>
    public void SetLeftPages(int index)
    {
        foreach (var page in LeftPages)
            page.SetStickers(index);
    }

    public void SetRightPages(int index)
    {
        foreach (var page in RightPages)
            page.SetStickers(index);
    }

    public void SetLeftPagesPageType(bool isBlank)
    {
        foreach (var page in LeftPages)
            page.SetPageType(isBlank, isFull: true);
    }

    public void SetRightPagesPageType(bool isBlank)
    {
        foreach (var page in RightPages)
            page.SetPageType(isBlank, isFull: true);
    }

    public void SetCurrentPage(int index)
    {
        _currentPage = index;
        for (var i = 0; i < PageDots.Count; i++)
            PageDots[i].IsSwitchedOn = i == index;
    }

    /// <summary>
    /// Depends on _currentPage, so SetCurrentPage has to come first. The first spread gets no left
    /// button, the last no right one and no arrow.
    /// </summary>
    public void SetPageButtonActive(bool isActive)
    {
        TurnPageRightButton.IsSwitchedOn = RightDotArrow.IsSwitchedOn = isActive && _currentPage < MaxPages - 1;
        TurnPageLeftButton.IsSwitchedOn = isActive && _currentPage > 0;
    }

    public void TurnForwardPage()
    {
        if (_isAnimating || _currentPage >= MaxPages - 1)
            return;
        SetCurrentPage(_currentPage + 1);
        // To spread 1, first is 12 and the leaf gets 6: its front shows 6 to 11, the right page
        // that is left behind, and its back 12 to 17, the new left page. The right pages then get
        // 18 and show 18 to 23.
        var first = _currentPage * StickersOnSpread;
        TurnPage("TurnRight", first - StickersOnPage,
            () =>
            {
                SetRightPages(first + StickersOnPage);
                SetRightPagesPageType(isBlank: false);
            },
            () =>
            {
                SetLeftPages(first - StickersOnPage);
                SetLeftPagesPageType(isBlank: false);
            });
    }

    public void TurnBackPage()
    {
        if (_isAnimating || _currentPage <= 0)
            return;
        SetCurrentPage(_currentPage - 1);
        // Back to spread 0, the leaf gets 6 again: 12 to 17 on its back as it lifts off, 6 to 11
        // on its front as it lands. The left pages get -6 and show 0 to 5.
        var first = _currentPage * StickersOnSpread;
        TurnPage("TurnLeft", first + StickersOnPage, () => SetLeftPages(first - StickersOnPage),
            () => SetRightPages(first + StickersOnPage));
    }

    /// <param name="slot">from the upper left on, as in <see cref="StickerAwardPositions"/></param>
    public void Touch(int slot)
    {
        if (_isAnimating)
            return;
        // Slot 3 on spread 1 is place 15. StickerAwardPositions needs a node for each place, also
        // the empty ones, since the twinkle goes there too.
        var place = _currentPage * StickersOnSpread + slot;
        var sticker = Location.StickerAt(place);
        if (sticker != null)
            TouchedSticker.Picture = PictureOf(sticker);
        Touched.Node.LocalPosition = StickerAwardPositions[place].LocalPosition;
        Touched.Play(sticker != null ? "hop" : "twinkle");
        Sounds.PlaySound(sticker != null ? "Quest_Search_And_Find_Collect_Bubble" : "General_Locked_Activity");
    }

    private static Picture PictureOf(QuestRewards reward) =>
        new() { Texture = reward.Texture, Size = new(reward.Texture.Width, reward.Texture.Height) };

    /// <param name="uncovered">the side that the leaf comes from shows what is next</param>
    /// <param name="covered">the other side shows what the leaf has brought</param>
    private void TurnPage([NamesParameter] string way, int turningFrom, Action uncovered, Action covered)
    {
        _isAnimating = true;
        SetPageButtonActive(false);
        CenterPage.SetStickers(turningFrom);
        Sounds.PlaySound("Quest_Sticker_Book_Turn_Page");
        TurningPageAnimator.Node.IsSwitchedOn = true;
        TurningPageAnimator.SetTrigger(way);
        var turning = Tween.CreateSet("turning", () =>
        {
            _isAnimating = _isAwarding;
            TurningPageAnimator.Node.IsSwitchedOn = false;
            SetPageButtonActive(true);
        });
        turning.AddTrack(0).AddWait(0.01f, uncovered);
        turning.AddTrack(1).AddWait(TurnSeconds, covered);
        // Keeps the leaf on for 0.2 seconds after the covered page is filled, so no old stickers
        // show when it goes.
        turning.AddTrack(1).AddWait(0.2f);
        turning.Play();
    }

    /// <summary>It counts as seen only when it sticks, so whoever leaves before finds it waiting.</summary>
    private void AddAward(KivTween.Set intro, string questID, int place)
    {
        var sticker = StickerReward.Node;
        var target = Vector3.Zero;
        if (place >= 0)
        {
            StickerReward.Picture = PictureOf(Location.EarnedRewards[place]);
            target = StickerAwardPositions[place].LocalPosition;
        }

        sticker.LocalPosition = new(0, sticker.LocalPosition.Y, 0);
        // Each track counts from the start of the intro. The sticker is full size at 2.8 + 0.3 =
        // 3.1 seconds; with the least 2 the flight starts at 3.5. A floor under 1.6 could start it
        // too early.
        var spoken = Math.Max(Sounds.GetAudioLength("Quests_Look_Youve_Earned"), LeastSpokenSeconds);
        intro.AddTrack(0).AddWait(0, () =>
        {
            sticker.IsSwitchedOn = true;
            sticker.LocalScale = new(0.3f);
            Sounds.PlaySound("Quest_Sticker_Book_New_Sticker");
            Sounds.PlaySound("Quest_Search_And_Find_Ambient");
        });
        intro.AddTrack(0).AddScaleTo(sticker, 1, 0.3f, EaseType.EaseOutBack, () => Sounds.PlaySound("Quests_Look_Youve_Earned"));
        intro.AddTrack(1).AddWait(spoken + 1.5f);
        // This track and the next need equal times, as StickIn puts the burst where the sticker
        // has got to.
        intro.AddTrack(1).AddScaleTo(sticker, 0.7f, FlightSeconds, EaseType.EaseInOutCubic, () => StickIn(questID));
        intro.AddTrack(2).AddWait(spoken + 1.5f);
        intro.AddTrack(2).AddLocalMoveTo(sticker, target, FlightSeconds, EaseType.EaseInOutCubic);
    }

    private void StickIn(string questID)
    {
        ParticleBurst.Position = StickerReward.Node.Position;
        ParticleBurst.IsSwitchedOn = true;
        StickerReward.Node.IsSwitchedOn = false;
        Sounds.PlaySound("Quest_Search_And_Find_Item_Collecting");
        Sounds.StopSounds("Quest_Search_And_Find_Ambient");
        // Has to come before the pages are filled below: StickerAt returns null for a sticker that
        // is still among AwardedStickers, and the slot would stay empty.
        SaveUtil.Quests.ViewAwardedSticker(questID);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Quests, force: true);
        SetLeftPages(_currentPage * StickersOnSpread - StickersOnPage);
        SetRightPages(_currentPage * StickersOnSpread + StickersOnPage);
        _isAwarding = _isAnimating = false;
    }
}
