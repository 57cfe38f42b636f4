/*
 * Stores notifications as one binary block and reads them back into objects made by the platform.
 * Serialize builds the block in memory and passes it to SafeFile; Deserialize gets it from there,
 * reads version and count, and lets ParseNotification read record after record. Nothing in the
 * file names the fields, so the writes in Serialize and the reads in ParseNotification must keep
 * the same order and change together.
 */
using Pelmora.Engine.Files;

namespace Pelmora.Engagement.Notifications;

/// <summary>Keeps notifications while the game is away.</summary>
public interface IPendingNotificationsSerializer
{
    void Serialize(IReadOnlyList<PendingNotification> notifications);

    /// <summary>None when nothing was ever stored.</summary>
    IReadOnlyList<IGameNotification>? Deserialize(IGameNotificationsPlatform platform);
}

/// <summary>Keeps notifications in a binary file: a version, a count, and the records.</summary>
public sealed class DefaultSerializer(string filename) : IPendingNotificationsSerializer
{
    private const byte Version = 1;
    /// <summary>
    /// One byte for the version and four for the count.
    /// </summary>
    private const int HeadLength = 5;

    /// <summary>Throws like <see cref="SafeFile.Write"/>. The file has no place for a notification without a time.</summary>
    public void Serialize(IReadOnlyList<PendingNotification> notifications)
    {
        // Filtered before the count is written, so that the count equals the number of records
        // that follow.
        var timed = notifications.Select(pending => pending.Notification)
            .Where(notification => notification.DeliveryTime != null).ToList();
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(Version);
        writer.Write(timed.Count);
        foreach (var notification in timed)
        {
            WriteOptional(notification.Id);
            // Null is stored as an empty text, and therefore comes back as empty and not as null.
            foreach (var text in new[] { notification.Data, notification.Title, notification.Body,
                notification.Subtitle, notification.Group })
                writer.Write(text ?? "");
            WriteOptional(notification.BadgeNumber);
            writer.Write(notification.DeliveryTime!.Value.Ticks);
        }

        SafeFile.Write(filename, bytes.ToArray());

        void WriteOptional(int? number)
        {
            // The flag tells the reader whether a number follows: null takes 1 byte, a number 5.
            writer.Write(number.HasValue);
            if (number.HasValue)
                writer.Write(number.Value);
        }
    }

    /// <summary>Gives all records that can be read, and logs each that cannot.</summary>
    public IReadOnlyList<IGameNotification>? Deserialize(IGameNotificationsPlatform platform)
    {
        try
        {
            // Null means that nothing was stored, whereas a file that cannot be read ends in the
            // catch below and gives an empty list.
            if (SafeFile.ReadOrCopy(filename, CheckHead) is not { } stored)
                return null;
            using var reader = new BinaryReader(new MemoryStream(stored));
            var (version, count) = (reader.ReadByte(), reader.ReadInt32());
            if (count < 0)
                throw new InvalidDataException($"{filename} claims to hold {count} of them.");

            List<IGameNotification> notifications = [];
            for (var i = 0; i < count; i++)
            {
                // A damaged record gives null and is skipped. With a count of 1000 in a file of 40
                // bytes, the loop ends at the first failure that has used up the bytes, instead of
                // logging hundreds more.
                if (ParseNotification(platform, reader, version) is { } notification)
                    notifications.Add(notification);
                // Not even bytes are that many: the count itself is damaged.
                else if (count > stored.Length && reader.BaseStream.Position == stored.Length)
                    break;
            }

            return notifications;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"Exception loading notifications: {exception.Message}");
            return [];
        }
    }

    /// <summary>What is too short to be such a file only counts where there is nothing better.</summary>
    private byte[] CheckHead(byte[] stored) => stored.Length >= HeadLength || !SafeFile.HasCopy(filename)
        ? stored
        : throw new InvalidDataException("it has no head");

    private static IGameNotification? ParseNotification(IGameNotificationsPlatform platform, BinaryReader reader, byte version)
    {
        var notification = platform.CreateNotification();
        try
        {
            if (reader.ReadBoolean())
                notification.Id = reader.ReadInt32();
            // In a file of version 0 the title follows the id directly; reading a data text there
            // would shift all later fields.
            if (version >= 1)
                notification.Data = reader.ReadString();
            notification.Title = reader.ReadString();
            notification.Body = reader.ReadString();
            notification.Subtitle = reader.ReadString();
            notification.Group = reader.ReadString();
            if (reader.ReadBoolean())
                notification.BadgeNumber = reader.ReadInt32();
            // Ticks carry no kind, so the time is marked as local here. A number outside the range
            // of DateTime throws, and the whole record is dropped.
            notification.DeliveryTime = new DateTime(reader.ReadInt64(), DateTimeKind.Local);
            return notification;
        }
        catch (Exception exception) when (exception is IOException or FormatException or ArgumentOutOfRangeException)
        {
            Log.Error($"Exception deserializing notification: {exception.Message}");
            return null;
        }
    }
}
