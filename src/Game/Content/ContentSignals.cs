namespace Pelmora.Content;

/// <summary>What happens when content arrives, is earned or is announced.</summary>
public static class ContentSignals
{
    extension(SignalType)
    {
        /// <summary>The number of bundles that will be fetched.</summary>
        public static SignalType<int> LoadingPrepComplete => new();

        /// <summary>The name of the bundle, and how it went.</summary>
        public static SignalType<string, AssetUpdateStatus> WebDownloadComplete => new();

        public static SignalType<InvType> RewardEarned => new();

        /// <summary>What the child has was read anew.</summary>
        public static SignalType UnlocksUpdated => new();
        public static SignalType<NewsData> FinishShowNewsAlert => new();

        /// <summary>The id of the news item.</summary>
        public static SignalType<string> MarkNewsFeedAsUnViewed => new();
    }
}
