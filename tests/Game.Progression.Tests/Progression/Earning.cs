namespace Pelmora.Tests.Progression;

/// <summary>A child who has seen the tutorials, in a small location and between the seasons.</summary>
internal static class Earning
{
    public const string Place = "ErrorRecovery";
    public static readonly DateTime Noon = new(2026, 3, 5, 12, 0, 0, DateTimeKind.Utc);

    public static RewardManager Rewards => Managers.RewardManager;
    public static RewardsRecord Record => SaveUtil.Rewards;
    public static Reward_Ctrl? Reveal => Managers.DialogManager.GetActiveDialog<Reward_Ctrl>("RewardDialog");

    public static Reward Egg => new() { Id = "Egg", Type = InvType.Egg, Icon = Rewards.EggSprite };

    /// <summary>All that chests have given, eggs aside.</summary>
    public static List<InventoryKey> Won =>
        [.. Record.GetPlayerUnlocked().Where(item => item.RewardUnlocked).Select(item => item.Key)];

    extension(HeadlessGame game)
    {
        /// <param name="schedule">kinds by their numbers, for both sorts of chests; none is the game's own</param>
        public void Begin(string? schedule = null, string location = Place)
        {
            game.App.Clock.SetUtc(Noon);
            game.Write("ThemeCalendar.json", """{ "Id": "ThemeCalendar", "Themes": [] }""");
            if (schedule != null)
                game.Write("RewardSchedule.json", $$"""{ "RewardTypes": [{{schedule}}], "WorldRewardTypes": [{{schedule}}] }""");
            game.Start(location);
            game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
            FirstDay.Skip();
        }

        /// <summary>Begins at this moment for a child who knows the game, has a pet and is due no prize.</summary>
        public void BeginAt(DateTime now)
        {
            game.App.Clock.SetUtc(now);
            game.Start(Place);
            game.Reach(Place);
            FirstDay.Skip();
            FirstDay.TakePrizes();
            if (!Managers.PetBuilder.HasNonCompanionPet)
                Managers.PetBuilder.AddUserPet(PetBuilder.GenerateDefaultPet(), save: true);
        }

        /// <summary>Taps whatever chest comes, until something is so.</summary>
        public void PlayAlong(Func<bool> isSo)
        {
            for (var turns = 0; turns < 200 && !isSo(); turns++)
            {
                if (HeadlessGame.Find("ChestButton") is { IsActive: true } chest)
                    game.Tap(chest);
                game.Advance(0.25f);
            }

            Assert.That(isSo(), Is.True);
        }

        /// <summary>Takes the next prize without its show, and tells its kind.</summary>
        public InvType OpenChest(bool inWorld = false)
        {
            InvType? kind = null;
            var listener = new Engine.Scenes.Node("Listener").Add<Engine.Audio.Listener>();
            listener.Listen(SignalType.RewardEarned, type => kind = type);
            Rewards.GiveNextReward(inWorld);
            game.Until(() => Reveal != null);
            Managers.DialogManager.Remove("RewardDialog");
            listener.Node.Destroy();
            return kind!.Value;
        }
    }

    /// <summary>The quick first prizes are behind it, and so is the free one of this day.</summary>
    public static void Settle(int meter = 0, int prizes = 3)
    {
        (Record.TotalRewards, Record.LastRewardTime, Record.CreativityMeter) = (prizes, Noon.Ticks, meter);
        Rewards.Run(Rewards.RefreshSaveData(refreshFill: true));
    }
}
